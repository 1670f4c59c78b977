import type { PaymentComponentClass } from './framework/base/host-contract';

// Hosts need these two without a download.
export { EwalletPaymentComponent } from './framework/offline/ewallet-payment.component';
export { PaymentFreeComponent } from './framework/offline/payment-free.component';

type Download = [selectors: string[], load: () => Promise<PaymentComponentClass>];

/** The component behind each name of the table of payments. Each is a download of its own, so a store fetches only what it offers. */
const downloads: Download[] = [
  // Without a gateway
  [
    ['app-cash-payment'],
    async () => (await import('./framework/offline/plain-payment.component')).PlainPaymentComponent,
  ],

  // Containers and WeChat's browser

  // Stripe

  // Mastercard

  // Adyen, Omise, Maya, Xendit and Global Blue

  // Hosted pages and wallet apps
];

export async function loadComponent(selector: string): Promise<PaymentComponentClass | undefined> {
  return downloads.find(([selectors]) => selectors.includes(selector))?.[1]();
}

export const loadStripeClients = () => import('./gateways/stripe/stripe-clients');
