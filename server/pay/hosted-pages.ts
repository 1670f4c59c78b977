/*
 * Gateways whose guest pays on a page of the bank. Each hands its attempt to `sendToBank` and
 * wraps the address, or the attempt's id, in the shape that the app expects of that gateway. None
 * settles or abandons the attempt itself, so the outcome comes after the answer.
 */
import { changeOrder } from '../api/orders';
import { BANK, originOf, sendToBank } from './bank';
import type { Gateway } from './gateway';
import type { Attempt } from './ledger';

const fieldsOf = ({ id, amount }: Attempt) => ({ charge: id, amount: amount.toFixed(2), currency: 'SGD' });

/** The app follows an address. Without `type`, the answer's is the method. */
const byAddress =
  (kind: { type?: string; subtype?: string } = {}): Gateway =>
  (...given) => ({ ...kind, paymentUrl: sendToBank(...given) });

/** The app posts a form to the address of its configuration. */
const byForm: Gateway = (attempt, order, request) => {
  // The address is dropped, because the app has its own from the configuration; the call is made
  // for its effect.
  sendToBank(attempt, order, request);
  // Here `paymentUrl` holds the form's fields as JSON and no address: attempt ch_3 over 12.5 gives
  // {"charge":"ch_3","amount":"12.50","currency":"SGD"}.
  return { paymentUrl: JSON.stringify(fieldsOf(attempt)) };
};

const ipay88: Gateway = (attempt, order, request) => {
  // The fields travel on the order and not in the answer. The spread keeps what `payInfo` already
  // holds, and adds nothing if there is none.
  changeOrder(order, { payInfo: { ...(order['payInfo'] as object), charge: fieldsOf(attempt) } });
  return { subtype: 'ipay88', paymentUrl: sendToBank(attempt, order, request) };
};

/**
 * The app goes on with `txnReq`, which is the attempt's id, so the bank's address is not passed
 * on.
 */
const nets: Gateway = (attempt, order, request) => {
  sendToBank(attempt, order, request);
  return { paymentInfo: { txnReq: attempt.id, apikey: 'demo-key', hmac: 'demo-signature' } };
};

const taishin: Gateway = (...given) => {
  // Asked for once, so that all three platforms share one address and the attempt is sent only
  // once.
  const address = sendToBank(...given);
  return { paymentInfo: { request: { paymenturl: { ios: address, android: address, web: address } } } };
};

/** A computer opens the address; the phone app hands its query to WeChat. */
const wechatApp: Gateway = (attempt, order, request) => {
  const returnurl = `${originOf(request)}${BANK}-wechat/${attempt.id}`;
  // Encodes `returnurl`, whose own colon and slashes would otherwise mix with the outer address.
  // The amount is not padded here: 12.5 stays "12.5".
  const query = new URLSearchParams({
    merchantid: 'demo',
    hash: 'demo-signature',
    ordernum: attempt.id,
    amt: String(attempt.amount),
    currency: 'SGD',
    returnurl,
  });
  // Joined with "&", which relies on the bank's address having a query already.
  return { type: 'wechat', paymentUrl: `${sendToBank(attempt, order, request)}&${query}` };
};

/** A code on the screen leads to the bank, and pays itself after a while. */
export const byCode: Gateway = (...given) => ({ paymentUrl: sendToBank(...given, true) });

export const hostedPages: Record<string, Gateway> = {
  asiapay: byForm,
  c2p: byForm,
  merchantwarrior: byForm,
  paymentasia: byForm,
  razer: byForm,
  ipay88,
  nets,
  taishin,
  c2pV2: byAddress(),
  ksher: byAddress(),
  maya: byAddress(),
  mpgsqrlinktopay: byAddress(),
  'paymaya/creditcard/redirect': byAddress(),
  'xendit/xendit/ewallet': byAddress({ type: 'Xendit', subtype: 'eWallet' }),
  midTrans: byAddress({ type: 'midTrans' }),
  mpay: byAddress({ type: 'mpay' }),
  'mpay/wechat-app': wechatApp,
  'mpay-cn': byAddress(),
  'mpay-hk': byAddress(),
  'eft-cn': byAddress(),
  'eft-hk/alipay': byAddress(),
  'eft-hk/wechat/h5': byAddress(),
  'eft/wechat/h5': byAddress(),
  'eft/alipay': byAddress(),
  'eft/oepay': byAddress(),
  'eft/bocpay': (...given) => ({ paymentInfo: { pay_apptrade: sendToBank(...given) } }),
  'gcash/gcash/web': byAddress(),
  boc: byAddress(),
  icbc: byAddress(),
  octopus: byAddress(),
  oepay: byAddress(),
  // Only a desktop gets the code to scan, by the same last argument as in `byCode`; any other
  // agent follows the address.
  payme: (attempt, order, request) => ({
    paymentUrl: sendToBank(attempt, order, request, attempt.charge['agent'] === 'desktop'),
  }),
};
