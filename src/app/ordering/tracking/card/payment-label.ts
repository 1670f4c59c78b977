import type { PlacedOrder } from '../../../model/order/placed-order';
import { paidMethodName } from '../../../payment/payment-table';

type Labels = Record<string, string | undefined>;

/** These may stand in `subpay` as well as in `payment`. */
const wallets: Labels = {
  apple: 'payments.applepay',
  google: 'payments.googlepay',
  wechat: 'payments.wechat',
  cash: 'payments.cash',
  cod: 'payments.cod',
  ecredit: 'payments.ewallet',
  payme: 'payments.payme',
  alipay: 'payments.alipay',
  'alipay-hk': 'payments.alipayHK',
  'alipay-cn': 'payments.alipayCN',
};

/** Any other method is called as in the list from which it was chosen. */
const payments: Labels = {
  ...wallets,
  oepay: 'payments.oepay',
  octopus: 'payments.oepay',
  grabpay: 'payments.grabpay',
  midTrans: 'payments.midTrans',
  Xendit: 'payments.xendit',
  creditcard: 'payments.creditcard',
  bancontact: 'payments.creditcard',
  mpgs: 'payments.creditcard',
  amex: 'payments.amex',
  visaCreditcard: 'payments.visaCreditcard',
  masterCreditcard: 'payments.masterCreditcard',
  gcash: 'payments.gcash',
  pms: 'payments.charge-to-room',
  chope: 'payments.chope',
  razer: 'payments.razer',
};

/** This gateway writes the method into its own name. */
const mpayMethods: [RegExp, string][] = [
  [/visa/i, 'Visa'],
  [/master/i, 'Master'],
  [/alipay/i, 'payments.alipay'],
  [/wechat/i, 'payments.wechat'],
  [/octopus|oepay/i, 'payments.oepay'],
];

/** A text key or a plain name; empty for a method that has neither. */
export function paymentLabel({
  payment,
  gateway,
  subpay,
  cardBrand,
}: Pick<PlacedOrder, 'payment' | 'gateway' | 'subpay' | 'cardBrand'>): string {
  if (!payment) return '';
  if (cardBrand?.toLowerCase() === 'amex') return 'payments.amex';
  const name = paidMethodName(gateway, payment);
  return (
    (!cardBrand && subpay && wallets[subpay]) ||
    payments[payment] ||
    (/mpay/i.test(payment) && mpayMethods.find(([method]) => method.test(payment))?.[1]) ||
    (name ? `payments.${name}` : '')
  );
}
