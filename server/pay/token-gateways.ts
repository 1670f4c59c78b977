/*
 * Takes payments from gateways whose script turns the card into a token before the order is
 * posted. The charge's token leads back to a test card, whose verdict decides between paying at
 * once and a visit to the bank. The routes below make such tokens for Maya and show Xendit's 3-D
 * Secure page, which reports the guest's choice to the window around it by message.
 */
import { ApiError, escapeHtml, text, type Routes } from '../http';
import { page, sendToBank } from './bank';
import { acceptCard, payByCard } from './card-payment';
import type { Gateway } from './gateway';
import { byCode } from './hosted-pages';
import { tokenFor, verdictOn } from './test-cards';

/** The 3-D Secure card goes on at the bank. */
const byToken: Gateway = (attempt, order, request) => {
  const card = acceptCard(attempt, request);
  const canReturn = !!attempt.charge['returnUrl'];
  // The bank needs an address to send the guest back to. Without a `returnUrl` the payment is
  // decided here, whatever the verdict.
  if (verdictOn(card) === 'pays' || !canReturn) return payByCard(attempt, card);
  return { paymentUrl: sendToBank(attempt, order, request) };
};

export const tokenGateways: Record<string, Gateway> = {
  omise: byToken,
  'paymaya/creditcard/token': byToken,
  mayaTokenize: byToken,
  globalblue: byToken,
  // Its script has asked the bank before the order is posted.
  'xendit/creditcard': byToken,
  'xendit/xendit/qrcode': byCode,
  'xendit/xendit/virtualaccount': (attempt, order, request) => {
    // The bank's address isn't passed on: the guest gets an account number to pay into instead.
    sendToBank(attempt, order, request, true);
    // Order 42 gives 88080000000042. The padding keeps the length the same for ids of up to ten
    // digits.
    return { paymentInfo: { accountNumber: `8808${String(order.id).padStart(10, '0')}` } };
  },
};

export const tokenGatewayRoutes: Routes = {
  // The only place that sees a whole number; it keeps none.
  'POST /api/demo/pay/maya/tokens': ({ body, headers }) => {
    if (!headers.authorization?.startsWith('Basic '))
      throw new ApiError(401, 'UNKNOWN_KEY', 'The public key is missing.');
    const number = text((body['card'] as { number?: unknown } | undefined)?.number);
    if (!/^\d{15,19}$/.test(number)) throw new ApiError(400, 'INVALID_CARD', 'Please check the card number.');
    // Four digits from each end are all that the token carries: 5555555555554444 becomes
    // `tok_5555_4444_` and a random ending.
    return { paymentTokenId: tokenFor({ first4: number.slice(0, 4), last4: number.slice(-4) }) };
  },

  'GET /api/demo/pay/xendit/verify': ({ query }) =>
    page(`<p>Is this your payment?<strong>SGD ${Number(query.get('amount')).toFixed(2)}</strong></p>
      <div id="choices" data-id="${escapeHtml(query.get('id'))}">
        <button value="pay">Confirm</button><button value="decline">Decline</button>
      </div>
      <script>
        choices.onclick = ({ target: { value } }) =>
          value && parent.postMessage({ id: choices.dataset.id, status: value === 'pay' ? 'VERIFIED' : 'FAILED' }, '*');
      </script>`),
};
