import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { startCore } from '../../testing/core';
import { ConfigService } from '../core/config/config.service';
import { DirectoryContext } from '../core/context/directory-context';
import { OrderContext } from '../core/context/order-context';
import { DialogService } from '../core/dialog/dialog.service';
import type { ContextRecord } from '../model/page-global';
import { DirectoryContextManager } from './directory-context-manager';
import { DirectoryService } from './directory.service';

let http: HttpTestingController;
/** Answers the one request that is open, and gives its query. */
const answer = (data: unknown): Record<string, string> => {
  const { request, flush } = pending();
  flush({ data });
  return Object.fromEntries(new URL(request.urlWithParams, 'http://a').searchParams);
};
const pending = () => {
  const open = http.expectOne(() => true);
  return { request: open.request, flush: (body: object) => open.flush(body) };
};
const start = (context: ContextRecord = {}) => {
  ({ http } = startCore({ groupId: 1, brandId: 2, country: 'SG', ...context }));
};

describe('DirectoryService', () => {
  it('asks for the stores that deliver to a place, in a food court only for its own', () => {
    const place = { addressId: 5, latitude: 1.3, postal: '049483', limit: 3 };
    const ask = () => {
      const found = vi.fn();
      TestBed.inject(DirectoryService).searchAvailableStore(2, 'SG', place).subscribe(found);
      const query = answer([{ store: { id: 101 }, couriers: [] }]);
      expect(found).toHaveBeenCalledWith([expect.objectContaining({ id: 101 })]);
      return query;
    };
    start();
    const outside = ask();
    expect(outside).toMatchObject({ brandId: '2', addressId: '5', postal: '049483', limit: '3' });
    expect(outside).not.toHaveProperty('latitude');

    TestBed.resetTestingModule();
    start({ courtId: 50 });
    const inside = ask();
    expect(inside).toMatchObject({ courtId: '50', addressId: '5', limit: '3' });
    expect(inside).not.toHaveProperty('postal');
  });

  it("shows no member another one's addresses", () => {
    start();
    const service = TestBed.inject(DirectoryService);
    const session = vi.spyOn(TestBed.inject(ConfigService), 'getSessionId').mockReturnValue('first');
    const found = vi.fn();
    service.getSavedAddress().subscribe(found);
    answer([{ id: 1 }]);
    service.getSavedAddress().subscribe(found);
    http.verify();
    expect(found).toHaveBeenLastCalledWith([{ id: 1 }]);

    session.mockReturnValue('second');
    service.getSavedAddress().subscribe(found);
    answer([]);
    expect(found).toHaveBeenLastCalledWith([]);
  });
});

describe('DirectoryContextManager', () => {
  let manager: DirectoryContextManager;
  let context: DirectoryContext;
  beforeEach(() => {
    start();
    manager = TestBed.inject(DirectoryContextManager);
    context = TestBed.inject(DirectoryContext);
  });

  it.each([
    ['takeaway', 'app', 'mall', 'mall modes:takeaway channels:app'],
    ['queue', null, '', 'feature:queuing'],
  ])('searches stores for %s', (mode, channel, keyword, text) => {
    const near = { latitude: 1.3, longitude: 103.8 };
    const search = () => manager.searchStores(2, mode, channel, near, 10, keyword).subscribe();
    search();
    expect(answer([{ id: 101 }])).toMatchObject({ q: text, offset: '10', limit: '10', radius: '1000000' });
    search();
    http.verify();
  });

  it('confirms a copy of the choice, with an address only for a delivery', () => {
    const orderContext = TestBed.inject(OrderContext);
    manager.setSelectedDeliveryAddress({ id: 1 } as never);
    manager.setSelectedMode('pickup');
    manager.setFinalState(false);
    expect(orderContext.confirmedMode).toBe(false);
    manager.setFinalState();
    expect(orderContext).toMatchObject({ confirmedMode: true, confirmedStore: true });
    manager.setSelectedMode('dinein');
    expect(context.state).toMatchObject({ mode: 'pickup', deliveryAddress: null });
  });

  it('goes back from the stores to the addresses, and from there out of the directory', () => {
    const close = vi.spyOn(TestBed.inject(DialogService), 'submitAuxDialog').mockReturnValue();
    manager.setSelectedMode('delivery');
    manager.setSelectedStoreId({ id: 101 });
    ['selectDeliveryAddress', 'selectStore'].forEach((view) => manager.addNav(view));
    manager.goBackNav();
    expect([context.tempState.storeId, close.mock.calls.length]).toEqual([null, 0]);
    manager.goBackNav();
    expect([context.nav, close.mock.calls.length]).toEqual([[], 1]);
  });
});
