import { NgZone, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { of } from 'rxjs';
import { settle } from '../../../testing/core';
import { startServices } from '../../../testing/enter-store';
import { showDialog } from '../../../testing/show-dialog';
import { onDeviceIn } from '../../../testing/time-zone';
import { edition } from '../../core/config/edition';
import { DirectoryContext } from '../../core/context/directory-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { PendingDialog } from '../../core/dialog/pending-dialog';
import { PlatformService } from '../../core/platform/platform.service';
import { LocationService } from '../../device/location.service';
import { OrderManager } from '../../engine/order/order-manager';
import type { Json } from '../../model/data';
import type { Order } from '../../model/order/order';
import type { SearchRecord } from '../../model/store/search-record';
import { AgreementService } from '../../ui/services/agreement.service';
import { DirectoryService } from '../directory.service';
import { RegionChoice } from './region-choice';
import { SearchBarComponent } from './search-bar.component';
import { StoreCardComponent } from './store-card.component';
import { StoreGridCardComponent } from './store-grid-card.component';
import { StoreListComponent } from './store-list.component';
import { type SearchRules, StoreSearch } from './store-search';
import { TakeawayComponent } from './takeaway.component';
import { WebComponent } from './web.component';

/** In the zone, so that nothing is drawn before the inputs are set. */
const show = <T>(view: Type<T>, inputs: Json = {}) =>
  TestBed.inject(NgZone).run(() => showDialog(view, {}, inputs));
const placed = (...ids: number[]) => ids.map((id) => ({ id, name: `S${id}`, location: { latitude: 1 } }));
const weekdays = Array.from({ length: 7 }, (_, weekday) => ({
  weekday,
  startTime: '00:00',
  endTime: '00:00',
}));
const shut = { openings: { weekdays }, closed: true };
const ahead = { features: ['takeaway-advance-order'] };
const regions = [
  {
    id: 1,
    name: 'North',
    code: 'N',
    latitude: 1,
    longitude: 1,
    subs: [{ id: 11, name: 'Yew', code: 'Y', latitude: 2, longitude: 2 }],
  },
  { id: 2, name: 'South', latitude: 3, longitude: 3, subs: [{ id: 21, name: 'Bay' }] },
];

afterEach(() => {
  vi.useRealTimers();
  edition.qxWebBrandId = 0;
});

describe('a store card', () => {
  async function tap(store: Json, inputs: Json = {}, asap = true): Promise<string> {
    const outcome: string[] = [];
    const service = TestBed.inject(DirectoryService);
    TestBed.inject(DirectoryContext).tempState.asap = asap;
    vi.spyOn(service, 'confirmAndNavigateToStartOrder').mockImplementation(
      async () => !!outcome.push('menu'),
    );
    vi.spyOn(service, 'confirmAndNavigateToStartQueue').mockImplementation(() => outcome.push('queue'));
    vi.spyOn(TestBed.inject(DialogService), 'openComponent').mockImplementation(<R>() => {
      outcome.push('time');
      return new PendingDialog<R>(new Promise(() => undefined));
    });
    vi.spyOn(TestBed.inject(AgreementService), 'showAgreement').mockImplementation(() =>
      outcome.push('terms'),
    );
    const { all } = show(StoreCardComponent, { store: { id: 5, ...store }, mode: 'takeaway', ...inputs });
    all('button')[0].click();
    all('button')[0].click();
    await settle();
    return outcome.join();
  }

  it.each<[string, Json, Json, boolean, string]>([
    ['open, for now', {}, {}, true, 'menu'],
    ['open, for later', {}, {}, false, 'time'],
    ['open, with the time settled', {}, { storeSelectionOnly: true }, false, 'menu'],
    ['closed', shut, {}, true, ''],
    ['closed, with orders ahead', { ...shut, ...ahead }, {}, true, 'time'],
    ['suspended in this mode', { suspended: ['takeaway'] }, {}, true, ''],
    ['suspended in this channel', { suspended: ['mobile'] }, {}, true, ''],
    ['suspended in another mode', { suspended: ['delivery'] }, {}, true, 'menu'],
    ['with a queue', { queues: [{ active: 0 }, { active: 1 }] }, { mode: 'queue' }, false, 'queue'],
    ['without an active queue', { queues: [{ active: false }] }, { mode: 'queue' }, true, ''],
  ])('tapped twice: %s', async (_case, store, inputs, asap, outcome) => {
    startServices();
    expect(await tap(store, inputs, asap)).toBe(outcome);
  });

  it('follows the clock while it is in view, also on a phone that slept', () => {
    vi.useFakeTimers({ now: Date.parse('2027-03-01T09:58+08:00'), toFake: ['Date'] });
    startServices();
    const monday = { weekday: 1, startTime: '10:00', endTime: '14:30' };
    const store = { id: 5, timezone: 'GMT+8', openings: { weekdays: [weekdays[0], monday] } };
    const { fixture, all, click } = show(StoreCardComponent, { store, mode: 'takeaway' });
    const ask = vi.spyOn(TestBed.inject(DialogService), 'openComponent');
    ask.mockReturnValue(new PendingDialog(new Promise(() => undefined)));
    vi.setSystemTime(Date.parse('2027-03-01T10:01+08:00'));
    click(all('button')[0]);
    expect([ask.mock.calls.length, all('.closed').length]).toEqual([1, 0]);

    vi.setSystemTime(Date.parse('2027-03-01T15:00+08:00'));
    document.dispatchEvent(new Event('visibilitychange'));
    fixture.detectChanges();
    expect(all('.closed').length).toBe(1);
  });

  it('leaves the time of a catering order to the page that follows', async () => {
    startServices();
    vi.spyOn(TestBed.inject(DirectoryContext), 'isCatering').mockReturnValue(true);
    expect(await tap({}, {}, false)).toBe('menu');
  });

  it.each(['session', 'once'])(
    'asks for the terms of its brand until they are accepted (%s)',
    async (frequency) => {
      const terms = { id: 7, enabled: true, trigger: ['miniapp'], frequency };
      startServices({ agreements: [terms] });
      edition.qxWebBrandId = 2;
      expect(await tap({})).toBe('terms');
      TestBed.inject(AgreementService).rememberInTab(terms as never, 'miniapp');
      TestBed.inject(AgreementService).rememberOnDevice(terms as never, 'miniapp');
      expect(await tap({})).toBe('menu');
    },
  );

  it.each([
    [4, '0.01'],
    [1234, '1.23'],
    [-1, undefined],
  ])('shows %d m as %s', (distance, text) => {
    startServices();
    const [shown] = show(StoreCardComponent, { store: { id: 5, distance } }).all('.store-distance');
    expect(shown?.firstChild?.textContent?.trim()).toBe(text);
  });
});

it("cards and tiles go by the store's clock, where the device is still in the day before", () =>
  onDeviceIn('America/Los_Angeles', () => {
    vi.useFakeTimers({ now: Date.parse('2027-03-01T12:00+08:00'), toFake: ['Date'] });
    startServices();
    const monday = { weekday: 1, startTime: '10:00', endTime: '14:30' };
    const store = { id: 5, timezone: 'GMT+8', openings: { weekdays: [weekdays[0], monday] } };
    expect(show(StoreCardComponent, { store }).all('.today-time')[0].textContent).toContain('2:30 PM');
    const tile = show(StoreGridCardComponent, { store });
    expect(tile.all('.div-time')[0].textContent).toContain('10:00 - 14:30');
    expect(tile.all('.store-closed')).toEqual([]);
  }));

it.each<[string, Type<unknown>]>([
  ['card', StoreCardComponent],
  ['tile', StoreGridCardComponent],
])('a %s that nobody touches opens and closes with its store', (_case, view) => {
  vi.useFakeTimers({
    now: Date.parse('2027-03-01T09:59+08:00'),
    toFake: ['Date', 'setInterval', 'clearInterval'],
  });
  startServices();
  const monday = { weekday: 1, startTime: '10:00', endTime: '14:30' };
  const store = { id: 5, timezone: 'GMT+8', openings: { weekdays: [weekdays[0], monday] } };
  const { fixture, all } = show(view, { store, mode: 'takeaway' });
  const isClosed = () => {
    fixture.detectChanges();
    return all('.closed, .store-closed-label').length > 0;
  };
  expect(isClosed()).toBe(true);
  vi.advanceTimersByTime(60_000);
  expect(isClosed()).toBe(false);
  vi.setSystemTime(Date.parse('2027-03-01T15:00+08:00'));
  document.dispatchEvent(new Event('visibilitychange'));
  expect(isClosed()).toBe(true);
});

it("a tile shows the lines and the sum of its stall's part of the cart", () => {
  startServices();
  const subs = [4, 5].map((storeId) => ({
    storeId,
    grandTotal: storeId * 3,
    orderitems: [{ quantity: 3 }, { quantity: 3 }],
  }));
  vi.spyOn(TestBed.inject(OrderManager), 'getOrder').mockReturnValue({ subs } as Order);
  TestBed.inject(DirectoryContext).state = { mode: 'delivery' };
  const summary = (mode: string) =>
    show(StoreGridCardComponent, { store: { id: 5 }, mode })
      .all('.store-qty, .store-total')
      .map(({ textContent }) => textContent);
  expect(summary('delivery')).toEqual(['2', '$ 15']);
  expect(summary('takeaway')).toEqual([]);
});

it('a grouped list draws the closest store, and a batch of the others once they are unfolded', () => {
  startServices();
  const stores = placed(...Array(100).keys());
  const { all, click } = show(StoreListComponent, { stores, groupStyle: true });
  expect(all('.store-name').map(({ textContent }) => textContent)).toEqual(['S0']);
  click(all('button.store-group')[0]);
  expect(all('.store-name').length).toBe(21);
});

describe('a search', () => {
  function start(settings: Json = {}, rules: Partial<SearchRules> = {}) {
    const http = startServices({ config: { data: settings } });
    const directory = TestBed.inject(DirectoryContext);
    const search = TestBed.runInInjectionContext(() => new StoreSearch({ mode: () => 'takeaway', ...rules }));
    const asked = () => http.expectOne(({ url }) => /(store|slots)\.json/.test(url));
    return { http, directory, search, asked, ids: () => search.stores()?.map(({ id }) => id) };
  }
  const queryOf = (request: { request: { urlWithParams: string } }) =>
    Object.fromEntries(new URL(request.request.urlWithParams, 'http://a').searchParams);

  it('drops the page that an earlier search still waits for', () => {
    const { search, asked, ids } = start();
    search.search();
    asked().flush({ data: [...placed(1), { id: 2 }] });
    expect(ids()).toEqual([1]);
    search.onScroll();
    const late = asked();
    search.onSearch({ type: 'keyword', keyword: 'bay' });
    expect(late.cancelled).toBe(true);
    const next = asked();
    expect(queryOf(next)).toMatchObject({ q: expect.stringMatching(/^bay modes:takeaway/), offset: '0' });
    next.flush({ data: placed(3) });
    expect(ids()).toEqual([3]);
  });

  it.each<[SearchRecord, string | undefined]>([
    [{ type: 'keyword', keyword: 'a' }, undefined],
    [{ type: 'postal', keyword: '12' }, undefined],
    [{ type: 'region', lat: 2, lng: 2 }, '2'],
    [{ type: 'region', clearRegion: true }, '9'],
  ])('by %o looks from the latitude %s', (record, latitude) => {
    const { search, asked, directory } = start();
    directory.setPosition({ latitude: 9, longitude: 9 });
    search.onSearch(record);
    expect(queryOf(asked())['latitude']).toBe(latitude);
  });

  it('asks nothing until it has a filter, and names the chosen area, where the brand wants that', () => {
    const { search, asked, directory, http } = start({
      hideDefaultStoresInDirectory: true,
      storeSearchFilterExactProvinceRegion: true,
    });
    search.search();
    expect(http.match(({ url }) => url.includes('store.json'))).toEqual([]);
    expect(search.stores()).toBeNull();
    directory.searchState = new RegionChoice(regions).onSelectSubRegion(regions[0].subs[0]);
    search.onSearch(directory.searchState);
    expect(queryOf(asked())).toMatchObject({ province: 'N', region: 'Y' });
  });

  it.each([true, false])('ends at an empty page: %s', (endsAtEmptyPage) => {
    const { search, asked } = start({}, { endsAtEmptyPage });
    search.search();
    asked().flush({ data: placed(1) });
    search.onScroll();
    asked().flush({ data: [] });
    search.onScroll();
    expect(search.isLoadingMore()).toBe(!endsAtEmptyPage);
  });

  it.each([
    [9, true],
    [10, false],
  ])(
    'knows whether a page of %i stores was the last, also where one of them lies nowhere',
    (count, isLast) => {
      const { search, asked, ids } = start();
      search.search();
      const [, ...others] = placed(...Array(count).keys());
      asked().flush({ data: [{ id: 0 }, ...others] });
      expect(ids()).toHaveLength(count - 1);
      expect(search.wasPageShort).toBe(isLast);
    },
  );

  it('for catering keeps the places that still have room', () => {
    const { search, asked, directory, ids } = start();
    vi.spyOn(directory, 'isCatering').mockReturnValue(true);
    search.search();
    asked().flush({ data: [0, 3].map((quota) => ({ quota, store: { id: quota }, location: {} })) });
    expect(ids()).toEqual([3]);
  });

  it('is not started anew by a position that comes after the guest has typed', () => {
    const http = startServices({ form: { search: { textSearch: true } } });
    const getGps = vi.spyOn(TestBed.inject(LocationService), 'getGps').mockReturnValue();
    const { all, type } = show(TakeawayComponent);
    type(all('input')[0], 'bay');
    all('form')[0].dispatchEvent(new Event('submit'));
    getGps.mock.calls[0][0]({ latitude: 9, longitude: 9 });
    const request = http.expectOne(({ url }) => url.includes('store.json'));
    expect([queryOf(request)['q'].split(' ')[0], request.cancelled]).toEqual(['bay', false]);
  });

  it('starts with the position that is known, and asks for a new one when the guest wants to see what is near', () => {
    startServices();
    TestBed.inject(DirectoryContext).position = { latitude: 1, longitude: 1 };
    const getGps = vi.spyOn(TestBed.inject(LocationService), 'getGps').mockReturnValue();
    const { fixture } = show(TakeawayComponent);
    expect(getGps).not.toHaveBeenCalled();
    fixture.debugElement.query(By.directive(SearchBarComponent)).triggerEventHandler('getCurrentLocation');
    expect(getGps.mock.calls).toEqual([[expect.any(Function), true]]);
  });

  it.each([
    [[{ id: 1 }], 1],
    [[{ id: 1 }, { id: 2 }], null],
  ])('of web shops takes the only one as chosen: %j', (data, storeId) => {
    const { asked, directory } = start();
    directory.autoSelectSingleStore = true;
    show(WebComponent);
    asked().flush({ data });
    expect(directory.tempState.storeId).toBe(storeId);
  });
});

describe('the search bar', () => {
  const form = { regions, search: { textSearch: true, usePostal: true, useRegion: true } };

  it('keeps a city only in its own province', () => {
    const choice = new RegionChoice(regions);
    expect(choice.subregions().map(({ name }) => name)).toEqual(['Bay', 'Yew']);
    expect(choice.onSelectSubRegion(regions[0].subs[0])).toMatchObject({ lat: 2, selectedRegion: { id: 1 } });
    expect(choice.onSelectRegion(choice.regions[0]).selectedSubRegion?.id).toBe(11);
    expect(choice.onSelectRegion(choice.regions[1])).toMatchObject({ lat: 3, selectedSubRegion: null });
    expect(choice.onClearRegion()).toMatchObject({ clearRegion: true, lat: null });
    expect(choice.onClearSubRegion()).toBeNull();
  });

  it('shows and repeats the search of before', () => {
    const http = startServices({ form });
    TestBed.inject(DirectoryContext).searchState = { type: 'postal', keyword: '123' };
    expect(show(TakeawayComponent).all<HTMLInputElement>('[type=tel]')[0].value).toBe('123');
    expect(http.expectOne(({ url }) => url.includes('store.json')).request.urlWithParams).toContain(
      'postal=123',
    );
  });

  it.each([undefined, { type: 'region', lat: 3, lng: 3 }])(
    'takes what the sheet of a phone app answers: %j',
    (answer) => {
      startServices({ form });
      vi.spyOn(TestBed.inject(PlatformService), 'isNative').mockReturnValue(true);
      vi.spyOn(TestBed.inject(MatBottomSheet), 'open').mockReturnValue({
        afterDismissed: () => of(answer),
      } as never);
      const { all, click, type } = show(SearchBarComponent);
      const [words] = all<HTMLInputElement>('input');
      type(words, 'bay');
      click(all('.btn-filter-toggle')[0]);
      expect(TestBed.inject(DirectoryContext).searchState).toEqual(answer ?? null);
      expect(words.value).toBe(answer ? '' : 'bay');
    },
  );
});
