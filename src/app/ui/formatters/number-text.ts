// Numbers read the same in every language of the app. Angular's formatters and their table of currencies would join the first download.
import { amountPlaces, signOfCurrency } from '../../model/currency';

/** "1,234.5": up to three decimals, or exactly as many as asked for. Nothing for what is no number. */
export function numberText(value: number, digits = -1): string {
  return digits < 0 ? decimalText(value, 0, 3) : decimalText(value, digits, digits);
}

/** "$1,234.50", with the short sign of the ISO 4217 code. */
export function currencyText(value: number, code: string, digits: number, leastDigits = digits): string {
  return decimalText(value, leastDigits, digits, signOfCurrency(code));
}

/** "12.50" for the amount "12.5", in dinars "12.500"; whole ones stay whole. */
export const withCents = (amount: string, currency?: string): string =>
  amount.replace(/\.\d+$/, (cents) => cents.padEnd(1 + amountPlaces(currency), '0'));

/** Rounds the number as it is written, half away from zero: `toFixed` makes 1.00 of 1.005. */
export function decimalText(value: number, leastDigits: number, digits: number, sign = ''): string {
  if (!Number.isFinite(value)) return '';
  const size = Math.abs(value);
  const written = size < 1e-6 ? 0 : size < 1e21 ? size : BigInt(size);
  const [whole, fraction = ''] = String(written).split('.');
  const kept = BigInt(whole + fraction.padEnd(digits, '0').slice(0, digits));
  const units = String(fraction.charAt(digits) >= '5' ? kept + 1n : kept);
  const padded = '0'.repeat(digits) + units;
  const point = padded.length - digits;
  const grouped = padded
    .slice(0, point)
    .replace(/^0+(?=\d)/, '')
    .replace(/\B(?=(\d{3})+$)/g, ',');
  const decimals = padded.slice(point).replace(/0+$/, '').padEnd(leastDigits, '0');
  return `${value < 0 && units !== '0' ? '-' : ''}${sign}${grouped}${decimals && '.'}${decimals}`;
}
