/*
 * Lets a guest pay inside a wallet app or WeChat. A gateway turns a new attempt into either an
 * address at the bank or a package of fields for the wallet, and both go with a success address
 * that names the attempt. The wallet routes find the attempt again by that `charge` id: one tells
 * the amount, one settles or abandons it, and one answers with its order.
 */
import { signIn } from '../api/members';
import { awaitPayment, findOrder, orderFor } from '../api/orders';
import { accountOfToken } from '../data/accounts';
import { ApiError, type Routes } from '../http';
import { sendToBank } from './bank';
import type { Gateway } from './gateway';
import { hostedPages } from './hosted-pages';
import { abandon, attemptsOf, findAttempt, settle, type Attempt } from './ledger';

const WALLET = '/api/demo/pay/wallet';

const successUrlOf = ({ id }: Attempt) => `${WALLET}/success?charge=${id}`;

const byAddress: Gateway = (attempt, order, request) => ({
  paymentUrl: sendToBank(attempt, order, request),
  successUrl: successUrlOf(attempt),
});

const byPackage =
  (paymentInfo: (charge: string) => object): Gateway =>
  (attempt, order) => {
    // Nothing is paid yet, so the order is left waiting; a later request, such as the decide
    // route, closes the attempt.
    awaitPayment(order);
    return { paymentInfo: paymentInfo(attempt.id), successUrl: successUrlOf(attempt) };
  };

/**
 * Shared by the payment package and the session route, so both give the same timestamp and nonce.
 */
const signature = { timestamp: '1700000000', nonceStr: 'demo-nonce' };

const wechat = byPackage((charge) => ({
  ...signature,
  appId: 'wx-demo',
  package: `prepay_id=${charge}`,
  signType: 'MD5',
  paySign: 'demo-signature',
}));

export const containerGateways: Record<string, Gateway> = {
  'eft-hk/alipay-hk/mini': byPackage((charge) => ({ payPackage: `charge=${charge}` })),
  chope: byAddress,
  'gcash/gcash/mini': byAddress,
  'eft/wechat/scan': wechat,
  // Inside WeChat the same configuration pays in the sheet.
  'eft-hk/wechat/h5': (attempt, ...rest) =>
    ('openid' in attempt.charge ? wechat : hostedPages['eft-hk/wechat/h5'])(attempt, ...rest),
};

export const containerRoutes: Routes = {
  [`POST ${WALLET}/open`]: ({ body }) => ({ amount: findAttempt(body['charge']).amount }),
  [`POST ${WALLET}/decide`]: ({ body }) => {
    const attempt = findAttempt(body['charge']);
    // Both calls return the order unchanged if the attempt is no longer open, so a cancel that
    // comes after the payment still answers with the order's own `paid`.
    return { paid: (body['isAgreed'] ? settle(attempt) : abandon(attempt, 'cancelled')).paid };
  },
  [`GET ${WALLET}/success`]: (request) => {
    const { orderId, gateway } = findAttempt(request.query.get('charge'));
    const orders = [orderFor(request, findOrder(orderId))];
    return { data: gateway === 'gcash' ? { orders } : orders };
  },

  /** The signature that WeChat's script asks for. Answers with the signature. */
  'GET /api/v1/pay/wechatsession.json': () => ({ data: { ...signature, signature: 'demo-signature' } }),
  /** A payment in a wallet app was given up. */
  'POST /api/v1/menu/close.json': ({ body }) => {
    // `attemptsOf` takes a missing id to mean all orders, so the id is read from the found order.
    // Attempts that are already closed pass through `abandon` unchanged.
    for (const attempt of attemptsOf(findOrder(body['orderId']).id)) abandon(attempt, 'cancelled');
    return { data: {} };
  },
  /** Signs in with Alipay's code, inside its app. Answers with {@link Member}. */
  // Every Alipay user is the demo member.
  'POST /api/v1/store/aplogin.json': ({ query }) => {
    // A missing or empty code falls through `&&` and ends in the 400 below.
    const account = query.get('authCode') && accountOfToken('demo');
    if (!account) throw new ApiError(400, 'INVALID_AUTH_CODE', 'Alipay does not know this code.');
    return { data: signIn(account) };
  },
};
