import { KolvexSdk } from '../../core/platform/kolvex-sdk';
import { Applepay, type ApplepayAnswer, GooglePay } from './payment-plugins';

export interface AppleSheetRequest {
  items: { label: string; amount: number }[];
  merchantIdentifier?: string;
  countryCode?: string;
  currencyCode?: string;
  billingAddressRequirement: string;
  shippingAddressRequirement: string;
  shippingType: string;
  merchantCapabilities: string[];
  supportedNetworks: string[];
}

export interface GoogleSheetRequest {
  total: number;
  gateway: string;
  merchantId?: string;
  countryCode: string;
  currency: string;
  allowedPaymentMethods: object[];
}

/** The wallets of the app around the member pages. A sheet that is closed answers nothing. */
export interface HostWallets {
  requestApplePay(request: AppleSheetRequest, callback: (answer?: ApplepayAnswer) => void): void;
  completeApplePay(result: 'success' | 'failure'): void;
  isGooglePayable(
    query: { allowedPaymentMethods: object[] },
    callback: (answer?: { result?: boolean }) => void,
  ): void;
  requestGooglePay(
    request: GoogleSheetRequest,
    callback: (answer?: { tokenizationData?: { token?: string } }) => void,
  ): void;
}

export const shellWallets: HostWallets = {
  requestApplePay(request, callback) {
    const { merchantIdentifier, supportedNetworks } = request;
    const options = {
      ...request,
      appleMerchantIdentifier: merchantIdentifier,
      appleCardType: supportedNetworks,
    };
    Applepay.makePaymentRequest({ options }).then(callback, () => callback());
  },
  completeApplePay(paymentAuthorizationStatus) {
    Applepay.completeLastTransaction({ options: { paymentAuthorizationStatus } }).catch(() => undefined);
  },
  isGooglePayable(query, callback) {
    KolvexSdk.getIsProductionEnvironment()
      .catch(() => ({ isPrd: true }))
      .then(({ isPrd }) => GooglePay.checkNativeGooglePay({ ...query, ENVIRONMENT_PRODUCTION: isPrd }))
      .then(callback, () => callback());
  },
  requestGooglePay(request, callback) {
    GooglePay.makePaymentRequest(request).then(callback, () => callback());
  },
};
