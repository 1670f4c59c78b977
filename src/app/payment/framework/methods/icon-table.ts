/** The file of each icon name, after "ios-payment-". */
const files = new Map(
  Object.entries({
    creditcard: 'ccard',
    generic_cc: 'generic_cc',
    master: 'mastercard',
    visa: 'visa',
    JCB: 'JCB',
    amex: 'amex',
    unionpay: 'unionpay',
    'click-to-pay': 'click-to-pay',
    googlepay: 'gpay',
    google: 'gpay',
    applepay: 'apple',
    cash: 'cash',
    ewallet: 'ewallet',
    chargetoroom: 'chargetoroom',
    virtualaccount: 'virtualaccount',
    alipay: 'alipay',
    alipayHK: 'alipay-hk',
    alipayCN: 'alipay-cn',
    'boc-pay': 'boc-pay',
    'boc-pay2': 'boc-pay2',
    bocpay: 'bocpay',
    fps: 'fps',
    gcash: 'gcash',
    gopay: 'gopay',
    ksher: 'ksher',
    linepay: 'line-pay',
    octopus: 'octopus',
    paymaya: 'maya_m',
    paymaya_m: 'maya_m',
    payme: 'payme',
    paynow: 'paynow',
    qris: 'qris',
    razer: 'razer',
    wechat: 'wechat',
  }),
);

/** Empty for a name without an icon. */
export function iconAsset(iconName: string): string {
  return files.has(iconName) ? `ios-payment-${files.get(iconName)}` : '';
}
