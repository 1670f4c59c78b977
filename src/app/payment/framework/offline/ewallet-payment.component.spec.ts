import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { openPaymentPage } from '../../../../testing/payment-page';
import { type ConfirmResult, DialogService } from '../../../core/dialog/dialog.service';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';

function payFromWallet(eqvEcreditAmt: number, currency = 'SGD', smallestCurrencyUnit = 2) {
  const ecredit = { balance: 2500, currency, smallestCurrencyUnit };
  const page = openPaymentPage({ member: { id: 1, sessionId: 's', ecredit } });
  const translator = TestBed.inject(TranslateService);
  const texts = { 'pay-with-ewallet-tips': '{{currency}} {{total}}', 'not-enough-balance-tips': 'Top up' };
  translator.setTranslation('en', { crm: { ewallet: { 'ewallet-checkout-page': texts } } });
  const answer = new Subject<ConfirmResult>();
  const ask = vi.spyOn(TestBed.inject(DialogService), 'showConfirm').mockReturnValue(answer);
  const topUp = vi.spyOn(TestBed.inject(CrmRoutingService), 'goEwalletTopUpPage').mockReturnValue();
  page.order.eqvEcreditAmt = eqvEcreditAmt;
  page.load(page.manager.initEwalletPayment());
  return { ...page.pay(), pay: page.pay, answer, ask, topUp };
}

it('names all places of a dinar', () => {
  expect(payFromWallet(1995, 'KWD', 3).ask.mock.calls[0][1]).toBe('KWD 1.995');
});

it.each([
  [1990, 'confirm', 'SGD 19.90', 1, 0],
  [2500, 'confirm', 'SGD 25', 1, 0],
  [2500, 'cancel', 'SGD 25', 0, 0],
  [2501, 'confirm', 'Top up', 0, 1],
  [2501, 'cancel', 'Top up', 0, 0],
  [0, 'confirm', 'Top up', 0, 1],
] as const)(
  'with 2500 in the wallet, a price of %i and "%s" on "%s"',
  (price, choice, message, orders, topUps) => {
    const { results, answer, ask, topUp, pay } = payFromWallet(price);
    pay();
    answer.next(choice);
    expect(ask.mock.calls.map(([, text]) => text)).toEqual([message]);
    expect(results).toEqual(Array(orders).fill({ async: false, charge: null }));
    expect(topUp).toHaveBeenCalledTimes(topUps);
  },
);
