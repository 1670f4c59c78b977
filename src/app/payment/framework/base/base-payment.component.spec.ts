import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';
import { settle } from '../../../../testing/core';
import { type PaymentPlan, openPaymentPage } from '../../../../testing/payment-page';
import { DialogService } from '../../../core/dialog/dialog.service';
import { OrderManager } from '../../../engine/order/order-manager';
import type { Order } from '../../../model/order/order';
import type { PaymentConfig, PostedAnswer } from '../../../model/order/payment';
import { CardsTokenComponent } from '../cards/cards-token.component';
import { BasePaymentComponent } from './base-payment.component';
import type { CalculatedAmounts, PaymentHooks, PaymentStarted } from './host-contract';
import { loadOutsideScript, removeOutsideScript } from './outside-script';
import { redirectPrefix } from './return-addresses';

/** A gateway that answers when the test says so, and leaves its answer behind like those with a page of their own. */
@Component({
  selector: 'app-test-card',
  imports: [CardsTokenComponent],
  template: `<app-cards-token
    [result]="newCardOrSavedCard"
    [cardsTokens]="cardsToken"
    (changeCardOrClickUseNewCard)="changeCardOrClickUseNewCard($event)"
    (deleteSavedCardHandle)="deleteSavedCardHandle($event)"
  />`,
})
class TestCardComponent extends BasePaymentComponent {
  protected override readonly keepsAnswer = true;
  readonly heard: PostedAnswer[] = [];
  ok?: PaymentStarted;

  startPayment(ok: PaymentStarted): void {
    if (this.paymentConfig['broken']) throw new Error('No script');
    this.ok = ok;
  }

  override paymentUniqueHandle(answer: PostedAnswer): void {
    this.heard.push(answer);
  }
}

const cash = { id: 1, gateway: 'cash', method: 'cash' };
const unpaid = { data: { id: 7, storeId: 900 }, charge: { id: 'c' } };

function withCard(config: PaymentConfig = {}, plan?: PaymentPlan, hooks?: PaymentHooks) {
  const page = openPaymentPage(plan);
  const descriptor = { component: TestCardComponent, selector: 'app-test-card', name: 'card', iconName: [] };
  const card = page.load(
    { ...descriptor, config: { id: 2, gateway: 'omise', method: 'creditcard', ...config } },
    hooks,
  );
  return { ...page, card: card as TestCardComponent };
}

describe('a payment in its host', () => {
  it('pays cash with a copy of the configuration and hands the unpaid order on', async () => {
    const { choose, pay, orderContext, slot } = openPaymentPage();
    await choose(cash);
    const [{ charge }] = pay().results;
    expect(charge).toEqual(cash);
    expect(charge).not.toBe(cash);

    orderContext.setResponsePostedOrderJson(unpaid);
    expect(orderContext.checkoutPageHandleParams).toEqual({ order: unpaid.data });
    slot.clear();
    expect(orderContext.responsePostedOrderJson).toBeNull();
  });

  it("never takes another method's unpaid order for its own", async () => {
    const { choose, orderContext } = withCard();
    orderContext.setResponsePostedOrderJson(unpaid);
    await choose(cash);
    expect(orderContext.responsePostedOrderJson).toBe(unpaid);
    expect(orderContext.checkoutPageHandleParams).toBeUndefined();
  });

  it('ignores a paid answer, and reads a bare order as an answer', () => {
    const { card, orderContext } = withCard();
    const topUp = { id: 8, charge: { paymentUrl: 'https://bank.example' } };
    orderContext.setResponsePostedOrderJson({ data: { id: 7, paid: true } });
    orderContext.setResponsePostedOrderJson(topUp);
    expect(card.heard).toEqual([{ data: topUp, charge: topUp.charge }]);
  });

  it('posts once for one start, and not at all for a method that was left', async () => {
    const payClickCallback = vi.fn();
    const { card, pay, choose } = withCard({}, {}, { payClickCallback });
    const first = pay();
    card.ok?.({ charge: {} });
    card.ok?.({ charge: {} });
    expect(first.results).toHaveLength(1);

    const second = pay();
    await choose(cash);
    card.ok?.({ charge: {} });
    card.payClickCallback?.({ charge: {} });
    expect(second.results).toEqual([]);
    expect(payClickCallback).not.toHaveBeenCalled();
  });

  it('tells the host of a start that throws', async () => {
    const { failures } = withCard({ broken: true }).pay();
    await settle();
    expect(failures).toEqual([new Error('No script')]);
  });

  it('follows the amount to charge, and keeps the last good one when a calculation fails', () => {
    const calculateSubject$ = new Subject<CalculatedAmounts | null>();
    const { card, order } = withCard({}, {}, { calculateSubject$ });
    const alert = vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockReturnValue(undefined);
    const prices: number[] = [];
    card.listenCalculateJson(() => prices.push(card.getPostPrice()));
    calculateSubject$.next({ chargeAmount: 25 });
    calculateSubject$.next({ chargeAmount: 20 });
    order.chargeAmount = 18;
    calculateSubject$.next({ chargeAmount: 18 });
    calculateSubject$.next(null);
    expect([prices, card.getPostPrice(), alert.mock.calls]).toEqual([[20, 18], 18, []]);
  });

  it('charges a top-up its own amount', () => {
    const { card } = withCard({}, {}, { isEwalletCheckoutPage: true, ewalletOrder: { grandTotal: 50 } });
    expect(card.getPostPrice()).toBe(50);
  });

  it("empties the cart on the way to the order's page", async () => {
    const { card, order, orderContext } = withCard({}, { context: { court: { id: 9 } } });
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    order.orderitems = [{ quantity: 1 }] as Order['orderitems'];
    card.goDetailHandle({ id: 7, storeId: 900, courtId: 9 });
    await vi.waitFor(() =>
      expect(String(navigate.mock.calls[0]?.[0])).toBe('/order/store/900/order/7?courtId=9'),
    );
    expect(TestBed.inject(OrderManager).getOrder()).toBeNull();
    expect(orderContext.getCompletedOrder(7)).not.toBeNull();
  });

  it('keeps the charge out of the saved cart', () => {
    const { order, orderContext } = openPaymentPage();
    order.charge = { token: 'tok_secret' };
    expect(orderContext.makeSaveData()?.order.uuid).toBe(order.uuid);
    expect(JSON.stringify(orderContext.makeSaveData())).not.toContain('tok_secret');
  });
});

describe('saved cards', () => {
  function asMember(config?: PaymentConfig) {
    const page = withCard(config, { member: { id: 1, sessionId: 's' } });
    const gateway = page.card.paymentConfig.gateway;
    const cards = [
      { id: 'a', gateway, last4: '4242' },
      { id: 'x', gateway: 'other' },
      { id: 'b', gateway, last4: '4444' },
    ];
    page.http.expectOne(({ url }) => url.endsWith('/pay/token.json')).flush({ data: cards });
    page.fixture.detectChanges();
    return page;
  }

  it('are not asked for, or offered, for a guest', () => {
    const { card, http } = withCard();
    http.expectNone(({ url }) => url.includes('token'));
    expect([card.isShowSavedCardCheckbox(), card.isSavedCard, card.isValid()]).toEqual([false, false, false]);
  });

  it.each([
    ['omise', false],
    ['mpgs', true],
  ])('of %s: the first is ready to pay; a new card is valid at once: %s', (gateway, valid) => {
    const { card, element } = asMember({ gateway });
    expect([card.cardsToken.map(({ id }) => id), card.savedCard?.id, card.isValid()]).toEqual([
      ['a', 'b'],
      'a',
      true,
    ]);
    element.querySelector<HTMLElement>('.ui-btn-text')?.click();
    expect([card.savedCard, card.isValid(), card.isShowSavedCardCheckbox()]).toEqual([null, valid, true]);
  });

  it("that come after their member has left are nobody else's", () => {
    const { card, http, signIn } = withCard({}, { member: { id: 1, sessionId: 's' } });
    const [request] = http.match(({ url }) => url.endsWith('/pay/token.json'));
    signIn({ id: 2, sessionId: 't' });
    request.flush({ data: [{ id: 'a', gateway: 'omise' }] });
    expect([card.cardsToken, card.savedCard]).toEqual([[], null]);
  });

  it('stay as long as they are not deleted, and give way to the next', () => {
    const { card, element, http, fixture } = asMember();
    const dialogs = TestBed.inject(DialogService);
    vi.spyOn(dialogs, 'showAlert').mockImplementation((_title, _text, answer) => void answer?.('confirm'));
    const showError = vi.spyOn(dialogs, 'showError').mockReturnValue();
    const remove = (id: string, status = 200) => {
      element.querySelector<HTMLElement>('.icon-button')?.click();
      http.expectOne(({ url }) => url.endsWith(`/token/${id}.json`)).flush({}, { status, statusText: 'Any' });
      fixture.detectChanges();
      return [card.savedCard?.id, card.isValid()];
    };
    expect(remove('a', 500)).toEqual(['a', true]);
    expect(showError).toHaveBeenCalledOnce();
    expect(remove('a')).toEqual(['b', true]);
    // It went with an earlier try, whose answer was lost.
    expect(remove('b', 404)).toEqual([undefined, false]);
    expect(showError).toHaveBeenCalledOnce();
  });

  it.each(['input:not(:checked)', '.ui-btn-text'])(
    'need the final price anew after a tap on %s',
    (choice) => {
      const { card, element } = asMember({ calCreditCardCondition: true });
      const discount = card.creditcardDiscountService;
      discount.setCurrentCharge({ cardToken: 'a' });
      discount.setCalFinalPriceCount(1);
      element.querySelector<HTMLElement>(choice)?.click();
      expect([discount.showCalFinalPrice(), discount.getCurrentCharge()]).toEqual([true, null]);
    },
  );

  it('are forgotten with their payment, also as the card of the final price', () => {
    const { card, slot } = asMember({ calCreditCardCondition: true });
    const discount = card.creditcardDiscountService;
    discount.setCurrentCharge({ cardToken: 'a' });
    discount.setCalFinalPriceCount(1);
    discount.setDiscountCreditCard({ value: '•••• 4242' });
    slot.clear();
    expect([
      discount.showCalFinalPrice(),
      discount.getCurrentCharge(),
      discount.getDiscountCreditCard(),
    ]).toEqual([true, null, undefined]);
  });
});

it.each([
  ['?back=true&groupId=3', { storeId: 5, courtId: 9 }, '/order/store/5/order/@orderId?courtId=9'],
  ['?back=true&groupId=3', { storeId: 5 }, '/order/store/5/order/@orderId?groupId=3'],
  ['?back=true&groupId=3', { brandId: 7 }, '/order/brand/7/order/@orderId?groupId=3'],
  ['', { storeId: 5 }, '/order/store/5/order/@orderId'],
  ['?back=true', { storeId: 5 }, '/order/store/5/order/@orderId?'],
  ['?sessionToken=secret&spot=A%261', { storeId: 5 }, '/order/store/5/order/@orderId?spot=A%261'],
  ['', null, ''],
])('from %s a gateway returns for %o to %s', (query, order, path) => {
  history.replaceState(null, '', `/checkout${query}`);
  expect(redirectPrefix(order)).toBe(location.origin + path);
});

describe("a gateway's script", () => {
  const address = '/gateway.js';
  const scripts = () => document.querySelectorAll(`script[src="${address}"]`);

  afterEach(() => {
    vi.useRealTimers();
    removeOutsideScript(address);
  });

  it.each([
    ['fails', () => scripts()[0].dispatchEvent(new Event('error'))],
    ['hangs', () => vi.advanceTimersByTime(20_000)],
  ])('that %s is given up, and loads once on the next try', async (_, happen) => {
    vi.useFakeTimers();
    const first = loadOutsideScript(address);
    happen();
    await expect(first).rejects.toThrow();

    const again = [loadOutsideScript(address), loadOutsideScript(address)];
    expect(scripts()).toHaveLength(1);
    scripts()[0].dispatchEvent(new Event('load'));
    await Promise.all(again);
  });
});
