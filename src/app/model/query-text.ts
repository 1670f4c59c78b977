export type Query = Record<string, string | number | boolean | null | undefined>;

/** Empty values are left out. Not form encoding, which writes blanks as "+": a partner's page would keep those. */
export function objectToParams(record: Query): string {
  return Object.entries(record)
    .flatMap(([key, value]) => (value ? `${encodeURIComponent(key)}=${encodeURIComponent(value)}` : []))
    .join('&');
}
