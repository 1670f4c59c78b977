import { shellPlugin } from '../../core/platform/shell-plugin';

interface Echo {
  echo<T extends object>(record: T): Promise<T>;
}

export type ApplePayAuthorizationStatus =
  | 'success'
  | 'failure'
  | 'invalid-billing-address'
  | 'invalid-shipping-address'
  | 'invalid-shipping-contact'
  | 'require-pin'
  | 'incorrect-pin'
  | 'locked-pin';

export interface ApplepayRequest {
  countryCode?: string;
  currencyCode?: string;
  items?: { label: string; amount: number | string }[];
  lineItems?: unknown;
  appleMerchantIdentifier?: string;
  appleCardType?: unknown;
}

export interface ApplepayAnswer {
  /** Payment data JSON in Base64. */
  paymentData?: string;
  paymentMethodDisplayName?: string;
  paymentMethodTypeCard?: string;
  paymentMethodNetwork?: string;
  transactionIdentifier?: string;
}

export interface ApplepayPlugin extends Echo {
  makePaymentRequest(request: { options: ApplepayRequest }): Promise<ApplepayAnswer>;
  completeLastTransaction(request: {
    options: { paymentAuthorizationStatus: ApplePayAuthorizationStatus };
  }): Promise<void>;
}

export interface GooglePayPlugin extends Echo {
  checkNativeGooglePay(request: {
    allowedPaymentMethods: unknown;
    ENVIRONMENT_PRODUCTION: boolean;
  }): Promise<{ result: boolean }>;
  /** Fails with the message "cancelled" when the guest changes their mind. */
  makePaymentRequest(request: {
    total: number | string;
    gateway?: string;
    merchantId?: string;
    currency?: string;
    allowedPaymentMethods?: unknown;
  }): Promise<{ tokenizationData?: { token: string } }>;
}

export interface WechatHKPlugin extends Echo {
  makePaymentRequest(request: {
    options: Record<string, unknown>;
  }): Promise<string | { rspCode?: string | number }>;
}

interface SheetRequest {
  paymentIntentClientSecret: string;
  paymentSummaryItems: { label: string; amount: number }[];
  countryCode?: string;
  currency?: string;
}

export interface StripePlugin {
  initialize(options: { publishableKey: string }): Promise<void>;
  /** Both fail where the wallet can't be used. */
  isApplePayAvailable(): Promise<void>;
  isGooglePayAvailable(): Promise<void>;
  createApplePay(request: SheetRequest & { merchantIdentifier?: string }): Promise<void>;
  presentApplePay(): Promise<{ paymentResult: string }>;
  createGooglePay(request: SheetRequest): Promise<void>;
  presentGooglePay(): Promise<{ paymentResult: string }>;
}

const echo = async <T extends object>(record: T) => record;
const nothing = async () => undefined;
const unavailable = () => Promise.reject(new Error('Only the phone app can do this'));

export const Applepay = shellPlugin<ApplepayPlugin>('Applepay', {
  echo,
  makePaymentRequest: async () => ({}),
  completeLastTransaction: nothing,
});

export const GooglePay = shellPlugin<GooglePayPlugin>('GooglePay', {
  echo,
  checkNativeGooglePay: async () => ({ result: false }),
  makePaymentRequest: async () => ({}),
});

export const WechatHK = shellPlugin<WechatHKPlugin>('WechatHK', {
  echo,
  makePaymentRequest: unavailable,
});

export const Stripe = shellPlugin<StripePlugin>('Stripe', {
  initialize: nothing,
  isApplePayAvailable: unavailable,
  isGooglePayAvailable: unavailable,
  createApplePay: unavailable,
  presentApplePay: unavailable,
  createGooglePay: unavailable,
  presentGooglePay: unavailable,
});
