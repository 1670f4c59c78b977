import type { PaymentComponentClass } from './framework/base/payment-component-class';

// Hosts need these two without a download.
export { EwalletPaymentComponent } from './framework/offline/ewallet-payment.component';
export { PaymentFreeComponent } from './framework/offline/payment-free.component';

type Load = () => Promise<{ default: PaymentComponentClass }>;

const loadRedirect: Load = () => import('./gateways/redirect/redirect-payment.component');

/** The component behind each name of the table of payments. Each is a download of its own, so a store fetches only what it offers. */
const downloads: [selectors: string[], load: Load][] = [
  // Without a gateway
  [
    [
      ...['app-cash-payment', 'app-pos-cash-payment', 'app-pay-now-qrcode-payment'],
      ...['app-xendit-qrcode-payment', 'app-xendit-virtual-account-payment'],
    ],
    () => import('./framework/offline/plain-payment.component'),
  ],
  [['app-cod-cash'], () => import('./framework/offline/cod-cash.component')],
  [['app-pms-charge-to-room'], () => import('./framework/offline/room/pms-charge-to-room.component')],

  // Containers and WeChat's browser
  [['app-alipay-hk-mini', 'app-chope-mini'], () => import('./framework/containers/mini-wallet.component')],
  [['app-gcash-mini'], () => import('./framework/containers/gcash-mini.component')],
  [['app-wechat-web-open'], () => import('./framework/containers/wechat-web-open.component')],

  // Stripe
  [['app-stripe-creditcard'], () => import('./gateways/stripe/stripe-creditcard.component')],
  [['app-stripe-creditcard-v2'], () => import('./gateways/stripe/stripe-creditcard-v2.component')],
  [['app-stripe-v2-methods-payment'], () => import('./gateways/stripe/stripe-v2-methods-payment.component')],
  [
    ['app-stripe-applepay', 'app-stripe-googlepay'],
    () => import('./gateways/stripe/stripe-wallet-button.component'),
  ],
  [['app-stripe-gpaymini'], () => import('./gateways/stripe/stripe-gpaymini.component')],
  [
    ['app-stripe-native-applepay', 'app-stripe-native-googlepay'],
    () => import('./gateways/stripe/stripe-native-sheet.component'),
  ],

  // Mastercard
  [['app-mpgs-creditcard'], () => import('./gateways/mpgs/mpgs-creditcard.component')],
  [['app-mpgs-creditcard-v2'], () => import('./gateways/mpgs/mpgs-creditcard-v2.component')],
  [['app-mpgs-apple'], () => import('./gateways/mpgs/mpgs-apple.component')],
  [['app-mpgs-google'], () => import('./gateways/mpgs/mpgs-google.component')],

  // Adyen, Omise, Maya, Xendit and Global Blue
  [['app-adyen-credit-card'], () => import('./gateways/adyen/adyen-credit-card.component')],
  [['app-omise-credit-card'], () => import('./gateways/omise/omise-credit-card.component')],
  [['app-omise-google'], () => import('./gateways/omise/omise-google.component')],
  [
    ['app-paymaya-credit-card-payment'],
    () => import('./gateways/maya/paymaya-credit-card-payment.component'),
  ],
  [
    ['app-xendit-credit-card-payment'],
    () => import('./gateways/xendit/xendit-credit-card-payment.component'),
  ],
  [['app-global-blue'], () => import('./gateways/global-blue/global-blue.component')],

  // Hosted pages and wallet apps: these, and all with "-redirect" in their name
  [
    [
      ...['app-ipay88', 'app-qrlink', 'app-gopay-payment', 'app-wechat-mpay'],
      ...['app-alipay-eft-cn', 'app-alipay-eft-hk', 'app-alipay-mpay-cn', 'app-alipay-mpay-hk'],
    ],
    loadRedirect,
  ],
];

/** Even a file that is there makes `import()` wait for a turn of its own, and the checkout's sums wait for every method. */
const loaded = new Map<string, PaymentComponentClass | undefined>();

export async function loadComponent(selector: string): Promise<PaymentComponentClass | undefined> {
  if (!loaded.has(selector)) loaded.set(selector, await download(selector));
  return loaded.get(selector);
}

async function download(selector: string): Promise<PaymentComponentClass | undefined> {
  const load = selector.includes('-redirect')
    ? loadRedirect
    : downloads.find(([selectors]) => selectors.includes(selector))?.[1];
  return load && (await load()).default;
}

export const loadStripeClients = () => import('./gateways/stripe/stripe-clients');
