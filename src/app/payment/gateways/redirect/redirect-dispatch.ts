/*
 * Decides where the guest goes after an order is posted but not paid. redirectHandle judges
 * paymentUrl together with type, subtype and gateway, and its branches depend on their order. The
 * other answers suit gateways that need less: follow ignores the type, while postToNets and
 * followTaishin read paymentInfo. Leaving goes through leaveApp; staying ends in handToHost or an
 * alert.
 */
import { gateways } from '../../../core/config/gateways';
import type { PostedCharge } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import type RedirectPaymentComponent from './redirect-payment.component';

/** Takes the guest on from an order that is posted and not paid. */
export type Answer = (payment: RedirectPaymentComponent, order: PlacedOrder, charge: PostedCharge) => void;

/**
 * Types whose paymentUrl is simply opened. One that is not listed here, and that no earlier branch
 * takes, ends in the unsupported alert. payme gets this far only off a PC.
 */
const followedTypes = [
  'creditcard',
  'midTrans',
  'gcash',
  'alipay-hk',
  'alipay-cn',
  'alipay',
  'wechat',
  'octopus',
  'mpay',
  'payme',
];

/** Of the card gateways that take a form: the field of the configuration that names its target. */
const cardFormTargets: Record<string, string | undefined> = {
  c2p: 'paymentUrl',
  merchantwarrior: 'paymentUrl',
  asiapay: 'formPostUrl',
};

/** What the backend has answered decides the way, not what was asked for. */
export const redirectHandle: Answer = (payment, order, charge) => {
  const { leaveApp, paymentConfig: config, browserService } = payment;
  const { paymentUrl: url, type = '', subtype } = charge;
  // Checked before the overlay goes up, since an order without an address stays in the app.
  if (!url) return payment.handToHost(order);
  payment.dialogService.superloading(true);

  // Comes before the gateway and type checks: such an address leads to the store page of the gojek
  // app and is not opened itself.
  if (url.startsWith('gopay'))
    return leaveApp.redirectToUrl(gateways.gojekStorePages[browserService.isIos() ? 'ios' : 'android']);

  // Uses || so that an empty gateway in the charge also falls back to the order's.
  const gateway = charge.gateway || order.gateway || '';
  if (gateway === 'paymentasia') {
    // Here paymentUrl of the charge holds the form's fields, and the target comes from the
    // configuration with merchantToken appended. Without a configured address the token is not
    // appended either.
    const action = config['paymentUrl'] && `${config['paymentUrl']}${config['merchantToken'] ?? ''}`;
    return leaveApp.createFormAndPost({ action, fields: url, id: 'paymentasia-payment' });
  }

  const post = (action: unknown, fields: unknown, id?: string) =>
    leaveApp.createFormAndPost({ action, fields, id, submit: 'Confirm' });
  const target = cardFormTargets[gateway];
  // The roles are swapped for ipay88: the charge's paymentUrl is the target, and the fields come
  // from the order.
  if (type === 'creditcard' && subtype === 'ipay88') return post(url, order.payInfo?.charge);
  // For c2p this posts the charge's fields to config.paymentUrl under the id c2p-payment; asiapay
  // reads formPostUrl instead.
  if (type === 'creditcard' && target) return post(config[target], url, `${gateway}-payment`);
  if (type === 'razer' || type === 'mastercard-clicktopay')
    return post(config['paymentUrl'], url, 'razer-payment');
  if (type === 'payme' && browserService.isPc()) return showPaymeCode(payment, order, url);
  // Decided before followedTypes: only the eWallet subtype is followed, and other Xendit charges
  // are refused.
  if (type === 'Xendit') return subtype === 'eWallet' ? leaveApp.redirectToUrl(url) : leaveApp.refuse();
  return followedTypes.includes(type) ? leaveApp.redirectToUrl(url) : tellUnsupported(payment);
};

export function showPaymeCode(
  payment: RedirectPaymentComponent,
  order: PlacedOrder,
  qrData: string,
  page: { isReplaceUrl?: boolean } = {},
): void {
  const params = { qrData, qrCodeTitle: payment.t.instant('payments.payme-hint'), isShowPaymeQrcode: true };
  payment.handToHost(order, { ...page, isShowQrcodePage: true, params });
}

function tellUnsupported(payment: RedirectPaymentComponent): void {
  payment.alert('该功能还没完善', '敬请期待');
}

/** Follows the answer's address whatever its type, without the overlay. */
export function follow(withoutAddress: Answer = ({ leaveApp }) => leaveApp.refuse()): Answer {
  // A gateway with another way to go on can pass its own step for an answer without an address;
  // the default refuses.
  return (payment, order, charge) =>
    charge.paymentUrl
      ? payment.leaveApp.redirectToUrl(charge.paymentUrl)
      : withoutAddress(payment, order, charge);
}

export const postToNets: Answer = (payment, _order, { paymentInfo }) => {
  if (!paymentInfo) return payment.leaveApp.refuse();
  const { nets, netsTest } = gateways.hosts;
  payment.later(500, () => {
    payment.leaveApp.submitForm({
      id: 'eNETSRedirectForm',
      action: `${payment.isPrd() ? nets : netsTest}/GW2/TxnReqListenerToHost`,
      fields: { payload: paymentInfo['txnReq'], apiKey: paymentInfo['apikey'], hmac: paymentInfo['hmac'] },
    });
    // Lowered only after the form is sent, within the same delayed step.
    payment.dialogService.superloading(false);
  });
};

export const followTaishin: Answer = (payment, _order, { paymentInfo }) => {
  const { browserService } = payment;
  const platform = browserService.isIos() ? 'ios' : browserService.isAndroid() ? 'android' : 'web';
  const request = paymentInfo?.['request'] as { paymenturl?: Record<string, string> } | undefined;
  const address = request?.paymenturl?.[platform];
  // The request holds one address per platform, so one meant only for web leaves a phone without.
  // This comes before the overlay, which would otherwise stay up behind the alert.
  if (!address) return tellUnsupported(payment);
  payment.dialogService.superloading(true);
  payment.leaveApp.redirectToUrl(address);
};
