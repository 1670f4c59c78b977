import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { NEVER } from 'rxjs';
import { settle, startCore } from '../../../testing/core';
import { ConfigService } from '../../core/config/config.service';
import { AppContext } from '../../core/context/app-context';
import { DirectoryContext } from '../../core/context/directory-context';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { type GpsReading, LocationService } from '../../device/location.service';
import { LoginPopupComponent } from './login-popup.component';
import StoreLocatorPageComponent, { type LocatorOptions } from './store-locator-page.component';

const store = (id: number, modes: string[], more = {}) => ({
  id,
  hint: `Store ${id}`,
  modes,
  location: { latitude: 1, longitude: 100 + id },
  ...more,
});
const stores = [store(1, ['takeaway']), store(2, ['takeaway'], { closed: true }), store(3, ['delivery'])];
const home = { id: 9, name: 'Home', postal: '018956', latitude: 1, longitude: 103 };
const addressFields = [
  { name: 'postal', autofill: true, required: true },
  ...['street', 'floor', 'unit'].map((name) => ({ name })),
];

function open(
  options: LocatorOptions,
  {
    session = '',
    brand = { stores },
    search = { layout: 'postal', useGps: true },
  }: { session?: string; brand?: object; search?: object } = {},
) {
  const { http } = startCore({
    groupId: 1,
    brandId: 30,
    country: 'SG',
    brand: { id: 30, ...brand },
    crm: { id: 4, features: ['save-store'] },
    form: { addressFields, search },
  });
  TestBed.inject(AppContext);
  TestBed.inject(MemberContext);
  if (session) TestBed.inject(ConfigService).setSessionId(session);
  const dialogs = TestBed.inject(DialogService);
  const routing = TestBed.inject(RoutingService);
  const positions: ((position: GpsReading | null) => void)[] = [];
  vi.spyOn(TestBed.inject(LocationService), 'getGps').mockImplementation(
    (answer) => void positions.push(answer),
  );
  const spies = {
    showError: vi.spyOn(dialogs, 'showError').mockReturnValue(),
    overlay: vi.spyOn(dialogs, 'superloading').mockReturnValue(),
    dialog: vi.spyOn(dialogs, 'openDialog').mockReturnValue({ close: vi.fn(), afterClosed: () => NEVER }),
    navigate: vi.spyOn(routing, 'navigate').mockReturnValue(),
    modal: vi.spyOn(routing, 'navigateModal').mockReturnValue(),
  };
  TestBed.inject(ActivatedRoute).snapshot.data = { options: { orderingMode: true, ...options } };
  const fixture = TestBed.createComponent(StoreLocatorPageComponent);
  const all = <T extends HTMLElement>(selector: string) => {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    return [...(fixture.nativeElement as HTMLElement).querySelectorAll<T>(selector)];
  };
  const text = () => all('#topContainer')[0].textContent;
  text();
  return {
    ...spies,
    positions,
    all,
    text,
    names: (block = '') => all(`${block} .store-name`).map((name) => name.textContent.trim()),
    tap: (words: string) =>
      all('button, label')
        .find((control) => control.textContent.includes(words))!
        .click(),
    type: (selector: string, value: string) => {
      const [field] = all<HTMLInputElement>(selector);
      field.value = value;
      field.dispatchEvent(new Event('input'));
    },
    request: (name: string) => {
      text();
      return http.expectOne(({ url }) => url.includes(name));
    },
  };
}

function fieldsOf({ request }: TestRequest): Record<string, string> {
  return Object.fromEntries(
    new URLSearchParams(request.body?.toString() ?? request.urlWithParams.split('?')[1]),
  );
}

afterEach(() => vi.restoreAllMocks());

describe('with mode buttons', () => {
  it.each<[LocatorOptions, string, boolean?]>([
    [{ guestCanPlace: true }, 'order/store/1/mode/takeaway'],
    [{}, 'auth/login/brand/30'],
    [{ useLoginPopup: true }, 'popup'],
    [{}, 'order/store/1/mode/takeaway', true],
  ])('and %j a guest who taps an open store gets %s', (options, outcome, hasDeclinedLogin = false) => {
    const { tap, names, navigate, modal, dialog } = open(options);
    TestBed.inject(MemberContext).continueAsGuest = hasDeclinedLogin;
    tap('modes.takeaway');
    expect(names()).toEqual(['Store 1', 'Store 2']);
    tap('Store 2');
    tap('Store 1');
    const opened = [...navigate.mock.calls, ...modal.mock.calls, ...dialog.mock.calls].map(([to]) => to);
    expect(opened).toEqual([outcome === 'popup' ? LoginPopupComponent : outcome]);
  });
});

it('opens a store that has opened while the phone slept', () => {
  vi.useFakeTimers({ now: Date.parse('2027-03-01T09:58+08:00'), toFake: ['Date'] });
  const weekdays = [{ weekday: 1, startTime: '10:00', endTime: '14:30' }];
  const later = store(5, ['takeaway'], { timezone: 'GMT+8', openings: { weekdays } });
  const { tap, navigate, text } = open({ guestCanPlace: true }, { brand: { stores: [later] } });
  tap('modes.takeaway');
  expect(text()).toContain('page.closed');
  vi.setSystemTime(Date.parse('2027-03-01T12:00+08:00'));
  document.dispatchEvent(new Event('visibilitychange'));
  expect(text()).not.toContain('page.closed');
  tap('Store 5');
  expect(navigate).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
});

describe('delivery', () => {
  function atAddresses() {
    const page = open({ guestCanPlace: true });
    page.tap('modes.delivery');
    const login = page.request('devicelogin');
    expect(login.request.headers.has('sid')).toBe(false);
    login.flush({ sessionId: 'g1', data: { id: 5, guest: true } });
    const list = page.request('address.json');
    expect(list.request.headers.get('sid')).toBe('g1');
    list.flush({ data: [home] });
    return page;
  }

  it('can try the same address again after a failure, and takes it along to the first open store', () => {
    const { tap, request, names, showError, overlay, navigate } = atAddresses();
    tap('Home');
    tap('buttons.confirm');
    request('availability').flush('', { status: 500, statusText: 'Broken' });
    expect([showError.mock.calls.length, overlay.mock.lastCall, names()]).toEqual([1, [false], []]);

    request('address.json').flush({ data: [home] });
    tap('Home');
    tap('buttons.confirm');
    const search = request('availability');
    expect(fieldsOf(search)).toMatchObject({ country: 'SG', postal: '018956', longitude: '103' });
    const offered = [store(4, ['delivery'], { closed: true }), stores[2], store(5, ['delivery'])];
    search.flush({ data: offered.map((offer) => ({ store: offer })) });
    expect(names()).toEqual(['Store 3']);
    tap('Store 3');
    expect(navigate.mock.lastCall?.[0]).toBe('order/store/3/mode/delivery');
    expect(TestBed.inject(DirectoryContext).state).toMatchObject({ storeId: 3, deliveryAddress: home });
  });

  it.each([
    ['keeps an address that could not be deleted, and says so', [home], 1],
    ['drops an address when only the answer to its deletion was lost', [], 0],
  ])('%s', async (_, left, alerts) => {
    const { tap, request, text, showError } = atAddresses();
    vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockImplementation(
      (_title, _message, answer) => void answer?.('confirm'),
    );
    tap('Home');
    tap('buttons.delete');
    await settle();
    request('address/9.json').flush('', { status: 500, statusText: 'Broken' });
    await settle();
    request('address.json').flush({ data: left });
    await settle();
    expect([showError.mock.calls.length, text().includes('Home')]).toEqual([alerts, !!alerts]);
    expect(text().includes('buttons.confirm')).toBe(!!alerts);
  });

  it('says that an address is not covered, whatever position arrives later', () => {
    const { tap, request, text, names, positions } = atAddresses();
    tap('Home');
    tap('buttons.confirm');
    expect(text()).not.toContain('not-covered');
    request('availability').flush({ data: [] });
    positions[0]({ latitude: 1, longitude: 101 });
    expect(text()).toContain('not-covered');
    expect(names()).toEqual([]);
  });

  it("looks a new address up in the brand's country, keeps it through a failure and saves it once", async () => {
    const { tap, type, all, request } = atAddresses();
    const submit = () => all('form')[0].dispatchEvent(new Event('submit'));
    tap('add-address');
    type('#address-postal', '01a8956');
    submit();
    const lookup = request('address.json');
    expect(fieldsOf(lookup)).toMatchObject({ type: 'temp', postal: '018956', country: 'SG' });
    lookup.flush({ data: { postal: '018956', street: '10 Bayfront Avenue' } });
    type('#address-unit', '12');
    type('#address-floor', '3');
    submit();
    await settle();
    request('address.json').flush('', { status: 500, statusText: 'Broken' });
    submit();
    submit();
    await settle();
    // It may have been saved.
    request('address.json').flush({ data: [home] });
    await settle();
    const save = request('address.json');
    expect(fieldsOf(save)).toMatchObject({ type: 'shipping', unit: '12,3', name: '10 Bayfront Avenue' });
    expect(fieldsOf(save)).not.toHaveProperty('floor');
    save.flush({ data: home });
    expect(request('address.json').request.method).toBe('GET');
  });
});

describe('with stores from the backend', () => {
  it('drops the answer of an older search', () => {
    const { tap, type, positions, request, names, text } = open({}, { brand: {} });
    tap('gps-btn');
    positions[0]({ latitude: 1, longitude: 101 });
    const older = request('store.json');
    type('input', '018956');
    request('store.json').flush({ data: [store(7, [], { distance: 2500 })] });
    expect([older.cancelled, names()]).toEqual([true, ['Store 7']]);
    expect(text()).toContain('2.5km');
  });

  it('has a field to search by, also where the brand has named none', () => {
    const { type, request, names } = open({}, { brand: {}, search: {} });
    type('input', '018956');
    request('store.json').flush({ data: [store(7, [])] });
    expect(names()).toEqual(['Store 7']);
  });

  it('keeps a heart that was tapped before the saved stores arrived, and its store through a new search', () => {
    const { type, request, all, names } = open({}, { brand: {}, session: 's1' });
    const saved = request('bookmark');
    type('input', '018956');
    request('store.json').flush({ data: stores });
    all('app-store-row button')[0].click();
    saved.flush({
      data: [
        { store: store(8, []), favorite: true },
        { store: stores[0], favorite: false },
      ],
    });
    type('input', '');
    expect(names('.saved-stores')).toEqual(['Store 8', 'Store 1']);
  });
});
