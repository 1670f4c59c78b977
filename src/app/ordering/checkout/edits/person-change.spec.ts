import { TestBed } from '@angular/core/testing';
import {
  answer,
  bodyOf,
  cash,
  dialogs,
  figures,
  get,
  next,
  open,
  openCalculated,
  orders,
  sent,
  state,
  until,
} from '../../../../testing/checkout-visit';
import { AppContext } from '../../../core/context/app-context';
import { DirectoryContext } from '../../../core/context/directory-context';
import { MemberContext } from '../../../core/context/member-context';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import type { Offer } from '../../../model/discounts/offer';
import type { Address } from '../../../model/member/member-records';
import type { Member } from '../../../model/member/member';
import type { AgreementRecord } from '../../../ui/services/agreement.service';
import { PaymentHost } from '../payment-host/payment-host';
import { PaymentUnderWay } from '../payment-host/payment-under-way';
import { CheckoutAgreements } from '../placing/checkout-agreements';
import { PlaceOrder } from '../placing/place-order';
import { OrderPosting } from '../posting/order-posting';
import { ContactForm } from '../state/contact-form';

const ana = { id: 7, name: 'Ana', email: 'ana@example.com', phone: '81234567', ecredit: { balance: 50 } };
const bo = { ...ana, id: 8, name: 'Bo', email: 'bo@example.com', phone: '91234567' };

const signIn = (member: object) =>
  TestBed.inject(MemberContextManager).setMemberData({ sessionId: 'any', ...member } as unknown as Member);
const contact = () => {
  const { name, email, phone } = get(ContactForm).userFormGroup.getRawValue();
  return [name, email, phone];
};
const methods = () => state.supportedConfigs.map(({ name }) => name);
const offerWallet = () => Object.assign(TestBed.inject(AppContext), { crm: { features: ['ecredit'] } });

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  localStorage.clear();
});

it("is the next one's checkout after a log-out: contact, ways to pay and sum", async () => {
  await openCalculated({ member: ana, before: offerWallet }, figures(9));
  get(PaymentHost).applyPayment();
  const form = get(ContactForm).userFormGroup;
  for (const control of Object.values(form.controls)) control.markAsDirty();
  expect([contact(), methods()]).toEqual([
    ['Ana', 'ana@example.com', '81234567'],
    ['ewallet', 'cash'],
  ]);

  TestBed.inject(MemberContext).logout();
  expect([contact(), state.paymentInstance, state.isPaymentApplied]).toEqual([
    ['', '', ''],
    undefined,
    false,
  ]);
  const request = await next();
  expect(bodyOf(request).canUseEcredit).toBe(0);
  request.flush({ data: figures(10) });
  await until(() => expect([methods(), state.selectedConfig?.id]).toEqual([['cash'], cash.id]));

  form.patchValue({ name: 'Typed' });
  form.controls.name.markAsDirty();
  signIn(bo);
  await answer(figures(9));
  expect([contact(), methods()]).toEqual([
    ['Typed', 'bo@example.com', '91234567'],
    ['ewallet', 'cash'],
  ]);
});

it('is paid with points and reward again once the member is back whose login has ended', async () => {
  await openCalculated({ member: ana }, figures(9));
  orders.selectedOffers = [{ id: 3 } as Offer];
  orders.keepWishes({ points: 40 });
  const share = () => [orders.selectedOffers.map(({ id }) => id), state.redeemPoints];
  TestBed.inject(MemberContext).endSession();
  await answer(figures(10));
  expect(share()).toEqual([[], 0]);
  signIn(ana);
  expect(share()).toEqual([[3], 40]);
});

it('asks anew in which car the order is collected when the member leaves whose car it was', async () => {
  const info = { vehicle: 'Beetle', plate: 'ANA 7' };
  const before = () =>
    orders.keepWishes({ pickupMethod: { method: { label: 'Kerb', code: 'curbside' }, info } });
  const store = { location: { pickupMethod: ['instore', 'curbside'] } };
  open({ member: ana, store, before });
  const first = await next();
  expect(bodyOf(first)).toMatchObject({ pickupInfo: info });
  first.flush({ data: figures(10) });
  TestBed.inject(MemberContext).logout();
  expect(bodyOf(await next())).not.toHaveProperty('pickupInfo');
  expect(state.pickupMethod).toEqual({});
});

it('is worked out anew when another tab tells that the member has gone whose login had ended here', async () => {
  await openCalculated({ member: ana, before: () => orders.addSingleItemById(101) }, figures(12));
  orders.order!.orderitems[0].note = 'no nuts';
  TestBed.inject(MemberContext).endSession();
  await answer(figures(12));
  dispatchEvent(new StorageEvent('storage', { key: 'leaving', newValue: '{"what":"lapsed","id":"7"}' }));
  expect(bodyOf(await next()).orderitems).toHaveLength(1);
});

it('asks the next one for their own ticks, and no member for marketing', async () => {
  const ticks = { contactless: true, marketing: true, agreed: { 5: true } };
  const config = { acceptMarketingInPaymentPage: true };
  await openCalculated({ member: ana, config, before: () => orders.keepWishes(ticks) }, figures(9));
  state.passiveTickAgreement = [{ id: 5 } as AgreementRecord];
  get(CheckoutAgreements).readTicks();
  const shown = () => [orders.contactless, orders.marketing, state.passiveTickMap[5]];
  TestBed.inject(MemberContext).endSession();
  expect(shown()).toEqual([true, false, true]);
  TestBed.inject(MemberContext).leave();
  expect(shown()).toEqual([false, true, false]);
  get(CheckoutAgreements).tick(state.passiveTickAgreement[0], true);
  signIn(bo);
  expect(shown()).toEqual([false, false, true]);
});

it('keeps the card form of a guest who logs in', async () => {
  await openCalculated();
  await until(() => expect(state.isFindingMethods).toBe(false));
  const typedInto = state.paymentInstance;
  signIn(bo);
  await answer(figures(9));
  await until(() => expect(state.isFindingMethods).toBe(false));
  expect(state.paymentInstance === typedInto).toBe(true);
});

it('sends no delivery whose address has left with its member', async () => {
  const deliveryAddress = { id: 5, ownerId: '7' } as unknown as Address;
  open({ mode: 'delivery', member: ana });
  const directory = TestBed.inject(DirectoryContext);
  directory.state = { asap: true, mode: 'delivery', deliveryAddress };
  await answer(figures(10));
  get(PaymentHost).applyPayment();
  directory.state = { asap: true, mode: 'delivery' };
  get(PlaceOrder).placeOrderClicked();
  expect(state.paymentInstance?.mayOpenSheet?.()).toBe(false);
  state.paymentInstance?.payClickCallback?.({ charge: cash });
  await vi.advanceTimersByTimeAsync(1000);
  expect(dialogs.alert.mock.calls.map(([, text]) => text)).toEqual(
    Array(3).fill('byod.components.no-service.input-address-order'),
  );
  expect([sent('order.json'), orders.getCount()]).toEqual([[], 1]);
});

describe('the address that a guest has chosen', () => {
  const place = { street: '1 Bay Road', latitude: 1, longitude: 2 };
  const busy = { status: 500, statusText: 'Busy' };

  async function signInWithAddress(own: object[]) {
    const deliveryAddress = { id: 5, ...place } as unknown as Address;
    const before = () =>
      (TestBed.inject(DirectoryContext).state = { asap: true, mode: 'delivery', deliveryAddress });
    await openCalculated({ mode: 'delivery', before });
    signIn(bo);
    let list: ReturnType<typeof sent> = [];
    await until(() => expect((list = sent('store/address.json'))).toHaveLength(1));
    list[0].flush({ data: own });
    // The answer is taken in before anything is worked out.
    await vi.advanceTimersByTimeAsync(0);
  }

  it('is found among those of the member who signs in', async () => {
    await signInWithAddress([{ id: 2 }, { id: 3, ...place }]);
    expect(bodyOf(await next()).addressId).toBe(3);
    expect(sent('store/address.json')).toEqual([]);
  });

  it('is saved for them before the order is worked out', async () => {
    await signInWithAddress([{ id: 3, ...place, floor: '2' }]);
    const [save] = sent('store/address.json');
    expect(save.request.body).toContain('street=1%20Bay%20Road');
    expect(save.request.body).not.toContain('id=');
    save.flush({ data: { id: 9 } });
    expect(bodyOf(await next()).addressId).toBe(9);
  });

  it('is asked for again when it could not be saved', async () => {
    await signInWithAddress([]);
    sent('store/address.json')[0].flush({}, busy);
    expect(bodyOf(await next()).addressId).toBeUndefined();
    get(PlaceOrder).placeOrderClicked();
    expect(dialogs.alert.mock.lastCall?.[1]).toBe('byod.components.no-service.input-address-order');
  });
});

it("lets no payment go out that was begun by a member in whose place another one has come: it still has the former one's contact", async () => {
  await openCalculated({ member: ana }, figures(9));
  get(PaymentUnderWay).begin();
  signIn(bo);
  expect(contact()).toContain('Ana');
  const failCallback = vi.fn();
  await get(OrderPosting).placeOrder({ charge: cash, failCallback });
  expect([failCallback.mock.calls.length, dialogs.alert.mock.calls.length]).toEqual([1, 1]);
  expect(sent('menu/order.json')).toEqual([]);
  get(PaymentUnderWay).end();
  expect(contact()).toContain('Bo');
});

it('asks who is there when an order is refused: the session may have ended, and the saved card with it', async () => {
  await openCalculated({ member: ana }, figures(9));
  sent('crm/member.json')[0].flush({}, { status: 500, statusText: 'Busy' });
  get(PaymentHost).applyPayment();
  state.paymentInstance?.payClickCallback?.({ charge: cash });
  let posts: ReturnType<typeof sent> = [];
  await until(() => expect((posts = sent('menu/order.json'))).toHaveLength(1));
  posts[0].flush({ errorCode: 'FOREIGN_CARD', message: 'Not yours' }, { status: 402, statusText: 'No' });
  sent('crm/member.json')[0].flush({}, { status: 401, statusText: 'No' });
  expect([dialogs.confirm.mock.calls.length, contact()]).toEqual([1, ['', '', '']]);
  expect(orders.getCount()).toBe(1);
});
