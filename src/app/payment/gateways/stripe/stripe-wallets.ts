export type Wallet = 'apple' | 'google';

export const walletTitles: Record<Wallet, string> = {
  apple: 'pay.components.stripe-apple-pay.apple-pay',
  google: 'pay.components.stripe-google-pay.google-pay',
};

/** One component serves both wallets; the name under which it was chosen tells which. */
export function walletOf(selector: string): Wallet {
  return selector.endsWith('applepay') ? 'apple' : 'google';
}
