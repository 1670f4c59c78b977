import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { settle, startCore } from '../../testing/core';
import { DirectoryContext } from '../core/context/directory-context';
import { DialogService } from '../core/dialog/dialog.service';
import { LAZY_CODE } from '../core/routing/lazy-code-table';
import { RoutingService } from '../core/routing/routing.service';
import { StorageService } from '../core/storage/storage.service';
import type { Store } from '../model/store/store';
import { DynamicWaitingTimeService } from './dynamic-waiting-time.service';
import { LastVisitedStoreContext } from './last-visited-store-context';
import { LastVisitedStoresComponent } from './stores/last-visited-stores.component';

describe('the last visited store', () => {
  const key = 'type=lastVisitedStore&groupId=1&brandId=2';
  const store = (id: number) =>
    ({ id, name: `Store ${id}`, modes: ['takeaway'], brandId: 2, menu: {} }) as unknown as Store;
  async function start(showLastVisitedStoreDirectory = true) {
    const context = { groupId: 1, brandId: 2, config: { data: { showLastVisitedStoreDirectory } } };
    startCore(context, [{ provide: LAZY_CODE, useValue: {} }]);
    await TestBed.inject(StorageService).setStorage(key, [{ store: store(1), timestamp: 1 }]);
    return TestBed.inject(LastVisitedStoreContext);
  }
  async function show(mode: string): Promise<HTMLElement> {
    const fixture = TestBed.createComponent(LastVisitedStoresComponent);
    fixture.componentRef.setInput('mode', mode);
    await settle();
    fixture.detectChanges();
    return fixture.nativeElement;
  }

  it('is the one of this run, even when that is entered before the stored one is read', async () => {
    const visits = await start();
    visits.recordLastVisitStore(store(2));
    await settle();
    const kept = [{ store: { id: 2, name: 'Store 2', modes: ['takeaway'] }, timestamp: expect.any(Number) }];
    expect(visits.lastVisitedStores).toEqual(kept);
    expect(await TestBed.inject(StorageService).getStorage(key)).toEqual(kept);
  });

  it('is offered in the lists of its modes, and opens for an order now', async () => {
    await start();
    const navigate = vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockReturnValue();
    expect((await show('delivery')).textContent).toBe('');
    (await show('takeaway')).querySelector('button')?.click();
    await vi.waitFor(() => expect(navigate.mock.calls[0]?.[0]).toBe('/order/store/1/mode/takeaway'));
    expect(TestBed.inject(DirectoryContext).state?.asap).toBe(true);
  });

  it('asks for the time after an order for later, as the cards of the stores do', async () => {
    await start();
    const navigate = vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockReturnValue();
    const dialog = { afterClosed: () => EMPTY } as never;
    const ask = vi.spyOn(TestBed.inject(DialogService), 'openComponent').mockReturnValue(dialog);
    const noon = { asap: false, scheduleDate: '2030-01-01', scheduleTime: { startTime: '12:00' } };
    TestBed.inject(DirectoryContext).state = { mode: 'takeaway', storeId: 2, ...noon };
    (await show('takeaway')).querySelector('button')?.click();
    await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
    await settle();
    expect(navigate).not.toHaveBeenCalled();
  });

  it('is neither recorded nor offered unless the brand wants it', async () => {
    const visits = await start(false);
    visits.recordLastVisitStore(store(2));
    expect(visits.lastVisitedStores).toEqual([]);
    expect((await show('takeaway')).textContent).toBe('');
  });
});

describe('the waiting time at a stall', () => {
  const dynamicWaitingTimeMap = [
    { orders: '>10', time: 30 },
    { orders: '<3', time: 8 },
    { orders: '<5', time: 5 },
    { orders: '5-10', time: 15 },
  ];
  function start(features: string[]) {
    const stores = [
      { id: 1, meta: { displayWaitingTime: 12, dynamicWaitingTimeMap } },
      { id: 2, meta: { displayWaitingTime: 9 } },
      { id: 3 },
    ];
    const { http } = startCore({ groupId: 1, courtId: 50, court: { id: 50, features, stores } });
    const times = TestBed.inject(DynamicWaitingTimeService);
    const refresh = (body: object, status = 200) => {
      const done = times.getCourtStore();
      http.expectOne(({ url }) => url.includes('count/order.json')).flush(body, { status, statusText: '-' });
      return done;
    };
    return { http, times, refresh };
  }

  it.each([
    [2, 8],
    [4, 5],
    ['5', 15],
    [10, 15],
    [11, 30],
    [undefined, 12],
  ])('with %s open orders is %s minutes', async (count, minutes) => {
    const { times, refresh } = start(['dynamic-waiting-time']);
    await refresh({ data: { 1: count, 2: 20 } });
    expect([1, 2, 3].map((id) => times.mapTime(id))).toEqual([minutes, 9, '']);
  });

  it('stays when the counts fail, and the guest is told', async () => {
    const { times, refresh } = start(['dynamic-waiting-time']);
    const told = vi.spyOn(TestBed.inject(DialogService), 'showError').mockReturnValue();
    await refresh({ data: { 1: 11 } });
    await refresh({}, 500);
    expect([times.mapTime('1'), told.mock.calls.length]).toEqual([30, 1]);
  });

  it("is the store's fixed one in a court that doesn't count orders", async () => {
    const { times, http } = start([]);
    await times.getCourtStore();
    http.expectNone(({ url }) => url.includes('count/order.json'));
    expect(times.mapTime(1)).toBe(12);
  });
});
