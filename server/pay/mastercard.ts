/*
 * Pays by card, with 3-D Secure in between where the card calls for it. A gateway accepts the card
 * and either pays at once or answers with a challenge. The first version puts the self-posting
 * page straight into its answer; the second gives the address of the authenticate route, which
 * makes that page when the app calls it.
 */
import { findOrder, orderFor } from '../api/orders';
import { escapeHtml, type Routes } from '../http';
import { BANK, originOf, page, sendToBank } from './bank';
import { acceptCard, payByCard } from './card-payment';
import type { Gateway } from './gateway';
import { findAttempt } from './ledger';
import { verdictOn } from './test-cards';

const AUTHENTICATE = '/api/demo/pay/mastercard/authenticate';

/** Like a bank's own, it posts itself by an inline script. */
const securePage = (bank: string) =>
  `<!doctype html><title>3-D Secure</title><form method="post" action="${escapeHtml(bank)}&amp;framed"></form>
  <script>document.forms[0].submit();</script>`;

/** Both versions keep their cards under "mpgs". */
const byCard =
  (challenge: (bank: string, next: string) => object): Gateway =>
  (attempt, order, request) => {
    const card = acceptCard(attempt, request, 'mpgs');
    // Any other verdict leads to the challenge, and the attempt is not paid here.
    if (verdictOn(card) === 'pays') return payByCard(attempt, card);
    // Both versions are sent to the bank, though `mpgsV2` ignores the address and uses only the
    // second argument.
    return {
      paymentInfo: challenge(sendToBank(attempt, order, request), `${AUTHENTICATE}?charge=${attempt.id}`),
    };
  };

export const mastercardGateways: Record<string, Gateway> = {
  mpgs: byCard((bank) => ({
    secure: { '3DSecure': { authenticationRedirect: { simple: { htmlBodyContent: securePage(bank) } } } },
  })),
  mpgsV2: byCard((_, afterInitAuthUrl) => ({ initAuthHtml: '<p>Checking the card</p>', afterInitAuthUrl })),
};

export const mastercardRoutes: Routes = {
  [`GET ${AUTHENTICATE}`]: (request) => {
    const { id, orderId } = findAttempt(request.query.get('charge'));
    // Built from the attempt's id, since the gateway has already called `sendToBank` for this
    // attempt.
    const authPayerHtml = securePage(`${originOf(request)}${BANK}?charge=${id}`);
    return { data: [orderFor(request, findOrder(orderId))], charge: { paymentInfo: { authPayerHtml } } };
  },

  'POST /api/demo/pay/acs/sample': () => page('<p>A sample of 3-D Secure: there is nothing to confirm.</p>'),

  'POST /api/demo/pay/apple-session': ({ body }) => ({
    merchantSessionIdentifier: 'demo',
    domainName: body['domain'],
  }),
};
