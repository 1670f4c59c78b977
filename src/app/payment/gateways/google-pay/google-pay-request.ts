/// <reference types="googlepay" />

export type CardMethod = google.payments.api.PaymentMethodSpecification;
export type Transaction = google.payments.api.TransactionInfo;
/** Google wants a merchant id only in production. */
export type GooglePayRequest = Omit<google.payments.api.PaymentDataRequest, 'merchantInfo'> & {
  merchantInfo: Partial<google.payments.api.MerchantInfo>;
};

export const API_VERSION = { apiVersion: 2, apiVersionMinor: 0 };
export const DEFAULT_NETWORKS = ['MASTERCARD', 'VISA'];

/** A configuration has its lists as lists, or as texts with commas. */
export function listOf(value: unknown, fallback: string[] = []): string[] {
  const list = typeof value === 'string' ? (value.match(/[^,\s]+/g) ?? []) : (value as string[] | undefined);
  return list?.length ? list : fallback;
}

/** `gateway` tells Google for whom to encrypt the card. */
export function cardMethod(
  authMethods: string[],
  networks: string[],
  gateway: Record<string, string>,
): CardMethod {
  return {
    type: 'CARD',
    parameters: {
      allowedAuthMethods: authMethods as google.payments.api.CardAuthMethod[],
      allowedCardNetworks: networks as google.payments.api.CardNetwork[],
    },
    tokenizationSpecification: { type: 'PAYMENT_GATEWAY', parameters: gateway },
  };
}

/** Google opens no sheet for one decimal, nor for a currency in small letters, as some stores have it. */
export function finalPrice(price: number, currency?: string): Transaction {
  return {
    currencyCode: currency?.toUpperCase() || 'HKD',
    totalPriceStatus: 'FINAL',
    totalPrice: price.toFixed(2),
  };
}

/** Never throws: the parser's message would quote the token. */
export function parseToken<T = object>(text: string | undefined): T | undefined {
  try {
    return JSON.parse(text ?? '') as T;
  } catch {
    return undefined;
  }
}
