import { formatCurrency, formatNumber, getCurrencySymbol } from '@angular/common';

/** Numbers read the same in every language of the app. */
const LOCALE = 'en-US';

/** "1,234.5": up to three decimals, or exactly as many as asked for. Nothing for what is no number. */
export function numberText(value: number, digits = -1): string {
  if (!Number.isFinite(value)) return '';
  return formatNumber(value, LOCALE, digits < 0 ? '1.0-3' : `1.${digits}-${digits}`);
}

/** "$1,234.50", with the short sign of the ISO 4217 code. */
export function currencyText(value: number, code: string, digits: number, leastDigits = digits): string {
  if (!Number.isFinite(value)) return '';
  return formatCurrency(
    value,
    LOCALE,
    getCurrencySymbol(code, 'narrow', LOCALE),
    code,
    `1.${leastDigits}-${digits}`,
  );
}
