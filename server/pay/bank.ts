import { awaitPayment, findOrder, type Order } from '../api/orders';
import { escapeHtml, Reply, text, type ApiRequest, type Routes } from '../http';
import { abandon, attemptsOf, findAttempt, settle, type Attempt } from './ledger';

export const BANK = '/api/demo/pay/bank';

const STYLE = `
  body { margin: 0; padding: 16px; background: #eef2f7; color: #16233a; font: 16px/1.5 system-ui, sans-serif }
  main { max-width: 380px; margin: 5vh auto; padding: 24px; border-radius: 16px; background: #fff; box-shadow: 0 2px 12px #16233a1f }
  h1 { margin: 0; color: #1f4e9c; font-size: 20px }
  p, dl { margin: 4px 0 16px; color: #4b5870; font-size: 14px }
  dt { font-weight: 600 }
  dd { margin: 0 0 4px; overflow-wrap: anywhere }
  strong { display: block; color: #16233a; font-size: 32px }
  a { color: #1f4e9c }
  li { padding: 8px 0 }
  button { width: 100%; min-height: 48px; margin-top: 8px; border: 1px solid #1f4e9c; border-radius: 8px; background: #fff; color: #1f4e9c; font: inherit; font-weight: 600; cursor: pointer }
  button[value='pay'] { background: #1f4e9c; color: #fff }`;

/** The whole address of this server, as the guest's browser knows it. */
export function originOf({ headers }: ApiRequest): string {
  return headers.origin && headers.origin !== 'null' ? headers.origin : `http://${headers.host}`;
}

/** Where the bank's pages lie with BANK_ELSEWHERE, and the shop: on two sites, so that browsers keep the shop's page for a step back. */
const SITES = { bank: '127.0.0.1', shop: 'localhost' };

/** The same address there, if it has to be another one. */
function siteOf(owner: keyof typeof SITES, { headers }: ApiRequest): string {
  const { hostname, port } = new URL(`http://${headers.host}`);
  const isThere = !process.env['BANK_ELSEWHERE'] || hostname === SITES[owner];
  return isThere ? '' : `http://${SITES[owner]}:${port}`;
}

/** Leaves the order to the bank, and gives the address of its page. A code or transfer `paysItself` after a while. */
export function sendToBank(attempt: Attempt, order: Order, request: ApiRequest, paysItself = false): string {
  awaitPayment(order, {}, paysItself);
  return `${originOf(request)}${BANK}?charge=${attempt.id}`;
}

export function page(content: string): Reply {
  return Reply.page(`<!doctype html><html lang="en"><meta charset="utf-8"><title>Demo Bank</title>
    <meta name="viewport" content="width=device-width, initial-scale=1"><link rel="icon" href="data:,"><style>${STYLE}</style>
    <main><h1>Demo Bank</h1><p>No real money moves here.</p>${content}</main></html>`);
}

const amountOf = ({ amount }: Attempt) => `SGD ${amount.toFixed(2)}`;

function openPayments(): Reply {
  const links = attemptsOf()
    .filter(({ status, orderId }) => status === 'open' && findOrder(orderId).status === 'paying')
    .reverse()
    .map(
      (attempt) =>
        `<li><a href="${BANK}?charge=${attempt.id}">Order ${attempt.orderId}: ${amountOf(attempt)}</a></li>`,
    );
  return page(
    links.length ? `<ul aria-label="Open payments">${links.join('')}</ul>` : '<p>No payment is open.</p>',
  );
}

/** By address or by form; NETS names the payment in its `payload`. */
function paymentPage(request: ApiRequest): Reply {
  const { query, body, headers, path } = request;
  const id = query.get('charge') ?? body['charge'] ?? body['payload'];
  const isFramed = query.has('framed') || !!body['framed'] || headers['sec-fetch-dest'] === 'iframe';
  const site = siteOf('bank', request);
  // The content policy allows frames of no other host without https. The browser sends a form once more.
  if (site && !isFramed) return new Reply('', { location: `${site}${path}?${query}` }, 307);
  if (!id) return openPayments();
  const attempt = findAttempt(id);
  const fields = Object.entries(body).map(
    ([name, value]) => `<dt>${escapeHtml(name)}</dt><dd>${escapeHtml(value)}</dd>`,
  );
  const button = (label: string) =>
    `<button name="decision" value="${label.toLowerCase()}">${label}</button>`;
  const choices =
    attempt.status === 'open'
      ? ['Pay', 'Decline', 'Cancel'].map(button).join('')
      : `<p>This payment is ${attempt.status}.</p>${button('Continue')}`;
  return page(`<p>Order ${attempt.orderId}, by ${escapeHtml(attempt.gateway)}<strong>${amountOf(attempt)}</strong></p>
    ${fields.length ? `<dl aria-label="Fields received">${fields.join('')}</dl>` : ''}
    <form method="post" action="${BANK}-decision?charge=${attempt.id}${isFramed ? '&amp;framed' : ''}">${choices}</form>`);
}

/** Only the path counts, so that the bank leads nowhere but to this server. */
function wayBack(attempt: Attempt): string {
  const address = text(attempt.charge[attempt.status === 'paid' ? 'returnUrl' : 'cancelUrl']);
  if (!address) return BANK;
  const [, path] = /^https?:\/\/[^/?#]+[\\/]*([!-~]*)$/.exec(address) ?? [];
  if (path !== undefined) return `/${path}`;
  return `/order/store/${findOrder(attempt.orderId).storeId}/order/${attempt.orderId}`;
}

/** Ends a payment in a frame: the page around it hears how it went. */
const closePage = (result: 'success' | 'failed') => () =>
  page(`<p>The payment ${result === 'success' ? 'is confirmed' : 'has failed'}.</p>
    <script>for (let frame = window; frame !== top; frame = frame.parent) frame.parent.postMessage('${result}', '*');</script>`);

export const bankRoutes: Routes = {
  [`GET ${BANK}`]: paymentPage,
  [`POST ${BANK}`]: paymentPage,
  [`POST ${BANK}/{merchant}`]: paymentPage,
  'POST /api/demo/pay/GW2/TxnReqListenerToHost': paymentPage,

  [`POST ${BANK}-decision`]: (request) => {
    const { query, body } = request;
    const { decision } = body;
    const attempt = findAttempt(query.get('charge'));
    if (decision === 'pay') settle(attempt);
    if (decision === 'decline') abandon(attempt, 'declined');
    if (decision === 'cancel') abandon(attempt, 'cancelled');
    const result = attempt.status === 'paid' ? 'success' : 'failed';
    if (query.has('framed')) return Reply.redirect(`/api/v1/asset/close/${result}.html`);
    return Reply.redirect(siteOf('shop', request) + wayBack(attempt));
  },

  // What WeChat's plugin has answered in the phone app.
  [`POST ${BANK}-wechat/{charge}`]: ({ params, query }) => {
    const attempt = findAttempt(params['charge']);
    if (query.get('rspCode') === '100') settle(attempt);
    return { data: { paid: attempt.status === 'paid' } };
  },

  /** Where a bank's page leads after a payment; it ends the window. */
  'GET /api/v1/asset/close/success.html': closePage('success'),
  /** Where a bank's page leads after a payment that failed; it ends the window. */
  'GET /api/v1/asset/close/failed.html': closePage('failed'),
};
