/** Icon file of each payment method that a brand can name. */
const ICONS: Readonly<Record<string, string>> = {
  creditcard: 'ios-payment-ccard',
  googlepay: 'ios-payment-gpay',
  google: 'ios-payment-gpay',
  applepay: 'ios-payment-apple',
  gopay: 'ios-payment-gopay',
  ewallet: 'ios-payment-ewallet',
  qris: 'ios-payment-qris',
  virtualaccount: 'ios-payment-virtualaccount',
  alipay: 'ios-payment-alipay',
  alipayHK: 'ios-payment-alipay-hk',
  alipayCN: 'ios-payment-alipay-cn',
  'boc-pay': 'ios-payment-boc-pay',
  cash: 'ios-payment-cashpay',
  gcash: 'ios-payment-gcash-new',
  paymaya: 'ios-payment-paymaya',
  master: 'ios-payment-mastercard',
  visa: 'ios-payment-visa',
  JCB: 'ios-payment-JCB',
  chargetoroom: 'ios-payment-chargetoroom',
  payme: 'ios-payment-payme',
  wechat: 'ios-payment-wechat',
  octopus: 'ios-payment-octopus',
  unionpay: 'ios-payment-unionpay',
};

/** The methods with an icon: of a list its entries, of a record the keys that are switched on. */
export function paymentsWithIcon(setting: unknown): string[] {
  const names: unknown[] = Array.isArray(setting)
    ? setting
    : Object.entries(setting ?? {}).flatMap(([name, shown]) => (shown === true ? [name] : []));
  return names.filter((name): name is string => typeof name === 'string' && Object.hasOwn(ICONS, name));
}

/** Empty for a method without an icon. */
export function paymentIconName(name: string): string {
  return Object.hasOwn(ICONS, name) ? ICONS[name] : '';
}

export function paymentIcon(name: string): string {
  return `assets/icons/svg/${ICONS[name]}.svg`;
}
