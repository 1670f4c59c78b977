import { withoutSession } from '../../../model/links';

type Id = number | string;

export interface OrderPlace {
  storeId?: Id | null;
  courtId?: Id | null;
  brandId?: Id | null;
}

export function serializeParams(record: Record<string, unknown>): string {
  return Object.entries(record)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
}

/** The order's page, to which a gateway sends the guest back. The backend puts the new order's id in place of `@orderId`. */
export function redirectPrefix(order: OrderPlace | null | undefined, orderId: Id = '@orderId'): string {
  const { origin } = location;
  if (!order) return origin;
  const { storeId, courtId, brandId } = order;
  const page = `${origin}/order/${storeId ? `store/${storeId}` : `brand/${brandId}`}/order/${orderId}`;
  if (storeId && courtId) return `${page}?courtId=${courtId}`;
  // The gateway must not learn what signs the member in.
  const search = withoutSession(location.search);
  if (!search) return page;
  const { back, ...query } = Object.fromEntries(new URLSearchParams(search));
  return `${page}?${serializeParams(query)}`;
}
