import type { PaymentComponentClass } from './framework/base/payment-component-class';

// Hosts need these two without a download.
export { EwalletPaymentComponent } from './framework/offline/ewallet-payment.component';
export { PaymentFreeComponent } from './framework/offline/payment-free.component';

type Download = [selectors: string[], load: () => Promise<PaymentComponentClass>];

const loadRedirect = async () =>
  (await import('./gateways/redirect/redirect-payment.component')).RedirectPaymentComponent;

/** The component behind each name of the table of payments. Each is a download of its own, so a store fetches only what it offers. */
const downloads: Download[] = [
  // Without a gateway
  [
    [
      ...['app-cash-payment', 'app-pos-cash-payment', 'app-pay-now-qrcode-payment'],
      ...['app-xendit-qrcode-payment', 'app-xendit-virtual-account-payment'],
    ],
    async () => (await import('./framework/offline/plain-payment.component')).PlainPaymentComponent,
  ],
  [['app-cod-cash'], async () => (await import('./framework/offline/cod-cash.component')).CodCashComponent],
  [
    ['app-pms-charge-to-room'],
    async () =>
      (await import('./framework/offline/room/pms-charge-to-room.component')).PmsChargeToRoomComponent,
  ],

  // Containers and WeChat's browser
  [
    ['app-alipay-hk-mini', 'app-chope-mini'],
    async () => (await import('./framework/containers/mini-wallet.component')).MiniWalletComponent,
  ],
  [
    ['app-gcash-mini'],
    async () => (await import('./framework/containers/gcash-mini.component')).GcashMiniComponent,
  ],
  [
    ['app-wechat-web-open'],
    async () => (await import('./framework/containers/wechat-web-open.component')).WechatWebOpenComponent,
  ],

  // Stripe
  [
    ['app-stripe-creditcard'],
    async () => (await import('./gateways/stripe/stripe-creditcard.component')).StripeCreditcardComponent,
  ],
  [
    ['app-stripe-creditcard-v2'],
    async () =>
      (await import('./gateways/stripe/stripe-creditcard-v2.component')).StripeCreditcardV2Component,
  ],
  [
    ['app-stripe-v2-methods-payment'],
    async () =>
      (await import('./gateways/stripe/stripe-v2-methods-payment.component')).StripeV2MethodsPaymentComponent,
  ],
  [
    ['app-stripe-applepay', 'app-stripe-googlepay'],
    async () =>
      (await import('./gateways/stripe/stripe-wallet-button.component')).StripeWalletButtonComponent,
  ],
  [
    ['app-stripe-gpaymini'],
    async () => (await import('./gateways/stripe/stripe-gpaymini.component')).StripeGpayminiComponent,
  ],
  [
    ['app-stripe-native-applepay', 'app-stripe-native-googlepay'],
    async () => (await import('./gateways/stripe/stripe-native-sheet.component')).StripeNativeSheetComponent,
  ],

  // Mastercard
  [
    ['app-mpgs-creditcard'],
    async () => (await import('./gateways/mpgs/mpgs-creditcard.component')).MpgsCreditcardComponent,
  ],
  [
    ['app-mpgs-creditcard-v2'],
    async () => (await import('./gateways/mpgs/mpgs-creditcard-v2.component')).MpgsCreditcardV2Component,
  ],
  [['app-mpgs-apple'], async () => (await import('./gateways/mpgs/mpgs-apple.component')).MpgsAppleComponent],
  [
    ['app-mpgs-google'],
    async () => (await import('./gateways/mpgs/mpgs-google.component')).MpgsGoogleComponent,
  ],

  // Adyen, Omise, Maya, Xendit and Global Blue
  [
    ['app-adyen-credit-card'],
    async () => (await import('./gateways/adyen/adyen-credit-card.component')).AdyenCreditCardComponent,
  ],
  [
    ['app-omise-credit-card'],
    async () => (await import('./gateways/omise/omise-credit-card.component')).OmiseCreditCardComponent,
  ],
  [
    ['app-omise-google'],
    async () => (await import('./gateways/omise/omise-google.component')).OmiseGoogleComponent,
  ],
  [
    ['app-paymaya-credit-card-payment'],
    async () =>
      (await import('./gateways/maya/paymaya-credit-card-payment.component'))
        .PaymayaCreditCardPaymentComponent,
  ],
  [
    ['app-xendit-credit-card-payment'],
    async () =>
      (await import('./gateways/xendit/xendit-credit-card-payment.component'))
        .XenditCreditCardPaymentComponent,
  ],
  [
    ['app-global-blue'],
    async () => (await import('./gateways/global-blue/global-blue.component')).GlobalBlueComponent,
  ],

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
  if (selector.includes('-redirect')) return loadRedirect();
  return downloads.find(([selectors]) => selectors.includes(selector))?.[1]();
}

export const loadStripeClients = () => import('./gateways/stripe/stripe-clients');
