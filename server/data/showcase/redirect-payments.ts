/**
 * Builds the payment methods that send a guest elsewhere to pay, as lists for hosted pages, wallet
 * apps and wallets' own browsers. A method is written as one path, which payment splits into its
 * parts; those that need an address get the demo bank's.
 */
const BANK = '/api/demo/pay/bank';

/** Of "gateway/method/sub", which is also its id. */
function payment(id: string, fields: object = {}) {
  // 'gcash/gcash/web' gives the sub 'web', while 'payme/payme' leaves sub undefined.
  const [gateway, method, sub] = id.split('/');
  return { id, gateway, method, sub, ...fields };
}

const paymentAsia = (method: string) =>
  payment(`paymentasia/${method}`, { paymentUrl: `${BANK}/`, merchantToken: 'demo-merchant' });

/**
 * Ids are mapped through an arrow function, because map also passes the index, which would land in
 * fields.
 */
export const hostedPagePayments = [
  payment('c2p/creditcard', { paymentUrl: BANK }),
  payment('asiapay/creditcard', { formPostUrl: BANK }),
  payment('merchantwarrior/creditcard', { paymentUrl: BANK }),
  payment('razer/razer', { paymentUrl: BANK }),
  ...['creditcard', 'alipay', 'unionpay', 'wechat', 'fps', 'mastercard-clicktopay'].map(paymentAsia),
  ...[
    ...[
      'ipay88/creditcard',
      'nets/netspay',
      'c2pV2/creditcard',
      'ksher/ksher/redirect',
      'mpgsqrlinktopay/creditcard',
    ],
    ...['paymaya/creditcard/redirect', 'maya/creditcard', 'mpay/visa', 'mpay/master', 'mpay/wechat/web'],
    ...[
      'eft-cn/alipay',
      'eft-hk/alipay',
      'mpay-cn/alipay',
      'mpay-hk/alipay',
      'icbc/alipay',
      'icbc/alipay-hk',
    ],
    ...['midTrans/gopay', 'taishin/linepay'],
  ].map((id) => payment(id)),
  payment('xendit/xendit/ewallet', { ewalletMethods: ['OVO', 'DANA', 'LINKAJA'] }),
];

/**
 * The sub tells apart ways that share gateway and method: 'gcash/gcash/web' here,
 * 'gcash/gcash/mini' among the container payments.
 */
export const walletAppPayments = [
  ...['gcash/gcash/web', 'payme/payme', 'octopus/octopus', 'mpay/oepay', 'oepay/oepay', 'eft/oepay'],
  ...['eft/wechat/h5', 'eft-hk/wechat/h5', 'icbc/wechat', 'mpay/wechat-app'],
  ...['eft/bocpay', 'boc/bocpay', 'boc/alipay-hk', 'boc/wechat'],
].map((id) => payment(id));

/** Offered only inside their wallet's own app. */
export const containerPayments = [
  'eft/wechat/scan',
  'eft-hk/alipay-hk/mini',
  'chope/chope',
  'gcash/gcash/mini',
].map((id) => payment(id));
