import type { Params } from '@angular/router';

/** Where ordering starts: a store, and with it the mode and table when they are known. */
export interface ByodTarget {
  storeId: number | string;
  mode: string;
  spot: string;
  key: string;
}

/** The ordering page of the store. Without a mode it asks for one; at a table there is nothing to ask. */
export function orderPage({ storeId, mode, spot, key }: ByodTarget): { path: string; query: Params } {
  const pageMode = mode && mode !== 'byod' ? mode : spot ? 'byod' : 'pickup';
  return {
    path: `order/store/${storeId}/mode/${pageMode}`,
    // The address may still hold the last table.
    query: { spot: spot || null, key: key || null },
  };
}

/** The address that a phone shell opens in a view of its own, which needs the session. */
export function shellAddress(
  api: string,
  { storeId, mode, spot, key }: ByodTarget,
  userLang: string | undefined,
  session: string | null | undefined,
): string {
  const query = Object.entries({
    store: storeId,
    page: 'byod',
    locale: userLang ?? '',
    ...(mode && mode !== 'byod' && { mode }),
    ...(spot && { spot }),
    ...(key && { key }),
    ...(session && { session }),
  }).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${api}/scan?${query.join('&')}`;
}
