/*
 * Opens the checkout page on a fake backend with one dish in the cart and gives the tests short
 * ways to answer its requests. `open()` sets up services, store, order and page in that order and
 * leaves them in the exported variables, which the other helpers read; these therefore work after
 * `open()` and refer to the latest visit. A typical test opens a visit, replies to the calculation
 * with `answer()` or `refuse()`, and then looks at `state`, `orders` or `dialogs`. Timeouts are
 * faked, so waiting goes through `until()`, which moves the clock forward.
 */
import { Component, type ProviderToken, ViewContainerRef, viewChild } from '@angular/core';
import type { HttpTestingController } from '@angular/common/http/testing';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { Subject } from 'rxjs';
import { startServices } from './enter-store';
import { makeStore, menuOf } from './make-store';
import { SettingManager } from '../app/core/config/setting-manager';
import { AppContext } from '../app/core/context/app-context';
import { DirectoryContext } from '../app/core/context/directory-context';
import { OrderContext } from '../app/core/context/order-context';
import { type ConfirmResult, DialogService } from '../app/core/dialog/dialog.service';
import { MemberContextManager } from '../app/core/member/member-context-manager';
import { OrderManager } from '../app/engine/order/order-manager';
import type { Json } from '../app/model/data';
import type { Member } from '../app/model/member/member';
import type { OrderPostBody } from '../app/model/order/order-records';
import { CheckoutPageComponent } from '../app/ordering/checkout/checkout-page.component';
import { checkoutProviders } from '../app/ordering/checkout/checkout-providers';
import { PaymentHost } from '../app/ordering/checkout/payment-host/payment-host';
import { CheckoutState } from '../app/ordering/checkout/state/checkout-state';
import { Fingerprint } from '../app/ordering/checkout/state/fingerprint';

/** The page without its views. */
@Component({ template: '<ng-container #place />', providers: checkoutProviders })
class Page extends CheckoutPageComponent {
  /**
   * The place where payment components are inserted, since this page lacks the views that would
   * offer one.
   */
  readonly place = viewChild('place', { read: ViewContainerRef });
}

/**
 * Everything is optional. `store`, `settings` and `member` are laid over the defaults in `open()`,
 * so a field given here wins; a `brand` in `store` replaces the default brand whole, its payments
 * included.
 */
export interface Visit {
  mode?: string;
  query?: Json;
  store?: Json;
  config?: Json;
  settings?: Json;
  member?: Json;
  /** Runs with a dish for 10 in the cart, before the page opens. */
  before?: () => void;
  /** The page draws itself, as a guest sees it. */
  withViews?: boolean;
}

export const cash = { id: 1, gateway: 'cash', method: 'cash' };
export const key = (name: string) => `byod.pages.checkout-page.${name}`;
/**
 * The amounts of a calculation's answer: `figures(8)` stands for a total of 10 of which 8 is
 * charged. Fields in `more` win over these.
 */
export const figures = (chargeAmount: number, more: Json = {}) => ({
  total: 10,
  grandTotal: chargeAmount,
  chargeAmount,
  ...more,
});

/** Those of the visit that was opened last. */
export let http: HttpTestingController;
export let fixture: ComponentFixture<CheckoutPageComponent>;
export let state: CheckoutState;
export let orders: OrderManager;
export let dialogs: ReturnType<typeof watchDialogs>;

/**
 * Asks the injector of the page's element, because `checkoutProviders` belong to the component and
 * are not found through `TestBed.inject`.
 */
export const get = <T>(token: ProviderToken<T>) => fixture.debugElement.injector.get(token);
/**
 * `match` also takes the requests out of the waiting ones, so each is returned once.
 */
export const sent = (part = 'calculate') => http.match(({ urlWithParams }) => urlWithParams.includes(part));
export const bodyOf = ({ request }: ReturnType<typeof sent>[0]) =>
  JSON.parse(request.body as string) as OrderPostBody;
/** The payment components are loaded in real time; the waits after that are skipped. */
export const until = (check: () => void) =>
  vi.waitFor(() => vi.advanceTimersByTimeAsync(300).then(check), { interval: 5, timeout: 10_000 });
/**
 * Waits for exactly one calculation request. It is kept in `found`, as a second call of `sent()`
 * would no longer return it.
 */
export const next = async () => {
  let found: ReturnType<typeof sent> = [];
  await until(() => expect((found = sent())).toHaveLength(1));
  return found[0];
};
export const answer = async (data: Json) => (await next()).flush({ data });
export const refuse = async (body: Json, status = 400) =>
  (await next()).flush(body, { status, statusText: 'No' });

/**
 * Replaces the dialogs by spies. `openConfirm` is led through `showConfirm`, so questions asked
 * either way are noted in `confirm` and answered through `question`.
 */
function watchDialogs() {
  const service = TestBed.inject(DialogService);
  vi.spyOn(service, 'openConfirm').mockImplementation((...asked) => ({
    afterClosed: () => service.showConfirm(...asked),
    close: vi.fn(),
  }));
  // Nothing is answered until a test calls `question.next()`, and a value sent before the page
  // subscribes is lost.
  const question = new Subject<ConfirmResult>();
  return {
    question,
    alert: vi.spyOn(service, 'showAlert').mockReturnValue(undefined),
    toast: vi.spyOn(service, 'showToast').mockReturnValue(),
    overlay: vi.spyOn(service, 'superloading').mockReturnValue(),
    confirm: vi.spyOn(service, 'showConfirm').mockReturnValue(question),
    aux: vi.spyOn(service, 'openAux').mockReturnValue(),
  };
}

export function open({
  mode = 'takeaway',
  query = {},
  config,
  settings,
  member,
  before,
  withViews,
  ...visit
}: Visit = {}) {
  // Faked before any service starts, so their timeouts are under control too. Other timers and the
  // date stay real, which the loading of components in `until()` relies on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  http = startServices({ form: { country: 'SG', countryCode: '+65' } });
  // The query must be in the snapshot before the page is created and can read it.
  TestBed.inject(ActivatedRoute).snapshot.queryParams = query;
  vi.spyOn(TestBed.inject(Fingerprint), 'load').mockReturnValue();
  dialogs = watchDialogs();
  const menu = menuOf([{ price: 10 }, { price: 2 }], {
    config,
    settings: { discountInput: true, ...settings },
  });
  const store = makeStore(menu, { brand: { payments: [cash] }, ...visit.store });
  // The contexts get the store before the order is created, and the order before the page, so that
  // the page finds a filled cart when it starts.
  Object.assign(TestBed.inject(AppContext), { store, storeId: store.id });
  TestBed.inject(DirectoryContext).state = { asap: true };
  TestBed.inject(SettingManager).setStoreMenu(store);
  Object.assign(TestBed.inject(OrderContext), { mode, storeId: store.id }).setMenu(store);
  if (member)
    TestBed.inject(MemberContextManager).setMemberData({ id: 7, sessionId: 'ana', ...member } as Member);
  orders = TestBed.inject(OrderManager);
  orders.createOrder(store, mode);
  // The dish for 10, the first of the menu.
  orders.addSingleItemById(100);
  // The last moment to change the order or a service before the page is created.
  before?.();
  fixture = TestBed.createComponent(withViews ? CheckoutPageComponent : Page);
  state = get(CheckoutState);
  const page = fixture.componentInstance;
  // Hands over the signal, not its value: the view query has no result until the first change
  // detection below.
  if (page instanceof Page) get(PaymentHost).paymentMethodHost = page.place;
  fixture.detectChanges();
}

/**
 * Also answers the first calculation, by default with 10 to be charged, so the test starts from a
 * page with its amounts.
 */
export async function openCalculated(visit?: Visit, data = figures(10)) {
  open(visit);
  await answer(data);
}
