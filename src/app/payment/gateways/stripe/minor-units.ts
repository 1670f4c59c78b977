import { amountPlaces } from '../../../model/currency';

/** The currencies that Stripe counts in whole units. */
const ZERO_DECIMAL = 'BIF CLP DJF GNF JPY KMF KRW MGA PYG RWF UGX VND VUV XAF XOF XPF'.split(' ');

/** The point is shifted in the decimal text: 19.99 × 100 is less than 1999. */
export function toMinorUnits(price: number, currency: string): number {
  const digits = ZERO_DECIMAL.includes(currency.toUpperCase()) ? 0 : amountPlaces(currency);
  return Math.trunc(Number(`${price.toFixed(6)}e${digits}`));
}
