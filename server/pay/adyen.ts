/*
 * Plays Adyen's part in paying an order. A card either settles at once or leaves the order waiting
 * with an action in its `payInfo`, while other methods send the guest to the bank's page. The
 * details route takes the answer to a card's action and then settles, refuses or asks once more.
 */
import { awaitPayment, findOrder, orderFor, type Order } from '../api/orders';
import { text, type Routes } from '../http';
import { sendToBank } from './bank';
import { acceptCard, payByCard } from './card-payment';
import type { Gateway } from './gateway';
import { findAttempt, refuse, settle } from './ledger';
import { isCheckedFirst, verdictOn } from './test-cards';

const DETAILS = '/api/demo/pay/adyen/details';

export const adyenMethods = () => ({
  paymentMethods: [
    { type: 'scheme', name: 'Credit card' },
    { type: 'grabpay_SG', name: 'GrabPay' },
    { type: 'alipay_wap', name: 'Alipay' },
  ],
  storedPaymentMethods: [],
  extra: {},
});

/** Under "payments" it is the answer to the order, under "paymentsDetails" that to the drop-in's details. */
function askFor(order: Order, action: object, step: 'payments' | 'paymentsDetails' = 'payments'): void {
  // The spread keeps what `payInfo` already holds, such as the `paymentConfigId` stored before the
  // gateway runs.
  awaitPayment(order, { payInfo: { ...(order['payInfo'] as object), [step]: { action } } });
}

/** A card pays or brings a challenge; every other method leads to the bank. */
export const adyen: Gateway = (attempt, order, request) => {
  const { id, charge } = attempt;
  const payload = charge['adyenPayload'] as { paymentMethod?: { type?: string } } | undefined;
  // A charge that names no type counts as a card.
  const paymentMethodType = payload?.paymentMethod?.type ?? 'scheme';
  if (paymentMethodType !== 'scheme') {
    askFor(order, { type: 'redirect', paymentMethodType, url: sendToBank(attempt, order, request) });
    const orderStr = new URLSearchParams({ charge: id, return_url: text(charge['returnUrl']) });
    return { paymentInfo: { orderStr: String(orderStr) } };
  }
  // A missing or declined card ends here, since refuse doesn't return; what is left either pays or
  // needs a check.
  const card = acceptCard(attempt, request);
  if (verdictOn(card) === 'pays') return payByCard(attempt, card);
  askFor(order, {
    type: isCheckedFirst(card) ? 'threeDS2Fingerprint' : 'threeDS2Challenge',
    paymentMethodType,
  });
  return { verifyUrl: `${DETAILS}?charge=${id}` };
};

export const adyenRoutes: Routes = {
  [`POST ${DETAILS}`]: (request) => {
    const { query, body } = request;
    const attempt = findAttempt(query.get('charge'));
    const order = findOrder(attempt.orderId);
    // The fingerprint is tested first because it only leads on to the challenge; without
    // `authenticated` it would otherwise be refused.
    if (body['fingerprint']) askFor(order, { type: 'threeDS2Challenge' }, 'paymentsDetails');
    else if (body['authenticated'] !== true) refuse(attempt, 'Your bank could not confirm that it is you.');
    else settle(attempt, { payInfo: { ...(order['payInfo'] as object), paymentsDetails: {} } });
    return { data: [orderFor(request, findOrder(attempt.orderId))] };
  },
};
