const formats = new Map<string, Intl.NumberFormat>();

/** What the browser knows of a currency by its ISO 4217 code; nothing for a text that is no such code. */
function formatOf(code: string | null | undefined): Intl.NumberFormat | undefined {
  if (!code || !/^[a-z]{3}$/i.test(code)) return undefined;
  const known = formats.get(code);
  if (known) return known;
  const options = { style: 'currency', currency: code, currencyDisplay: 'narrowSymbol' } as const;
  const format = new Intl.NumberFormat('en-US', options);
  formats.set(code, format);
  return format;
}

/** The short sign: "£" for GBP. A currency without one has its code. */
export function signOfCurrency(code: string): string {
  const parts = formatOf(code)?.formatToParts(0) ?? [];
  return parts.find(({ type }) => type === 'currency')?.value ?? code;
}

/** How many decimal places its amounts have: 2 for GBP, none for CLP. */
export function placesOfCurrency(code: string | null | undefined): number | undefined {
  return formatOf(code)?.resolvedOptions().maximumFractionDigits;
}

/** How exactly prices of lines, charges and their sums are kept, before the order's sum is rounded: more than two places only for dinars. */
export function amountPlaces(code: string | null | undefined): number {
  return Math.max(placesOfCurrency(code) ?? 2, 2);
}
