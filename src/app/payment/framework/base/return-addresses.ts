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

/** Menu and payment may have been opened before the guest has corrected the number. */
export function withTable(address: string, spot: string): string {
  return address.replace(/([?&]spot=)[^&#]*/, (_, name) => name + encodeURIComponent(spot));
}

export interface ReturnAddresses {
  returnUrl: string;
  cancelUrl: string;
}

/** `pair` stays as it is: placeholders and whole addresses go unencoded. */
export function withParameter(address: string, pair: string): string {
  return `${address}${address.includes('?') ? '&' : '?'}${pair}`;
}

/** After paying: the order's page, which empties the cart. Otherwise: the page that the order came from, which tells of the failure. */
export function returnAddresses(
  order: (OrderPlace & { sourceUrl?: string }) | null | undefined,
): ReturnAddresses {
  const prefix = redirectPrefix(order);
  const returnUrl = prefix.includes('clearOrder') ? prefix : withParameter(prefix, 'clearOrder=true');
  const cancelUrl = withParameter(withoutSession(order?.sourceUrl || location.href), 'cancel=true');
  return mapAddresses({ returnUrl, cancelUrl }, (address) => address.replace('back=true', 'back=false'));
}

export function mapAddresses(
  { returnUrl, cancelUrl }: ReturnAddresses,
  change: (address: string) => string,
): ReturnAddresses {
  return { returnUrl: change(returnUrl), cancelUrl: change(cancelUrl) };
}

/** Leads back into the phone app, if its `domain` names a scheme for the platform. */
export function throughAppScheme(
  addresses: ReturnAddresses,
  domain: Record<string, unknown> | undefined,
  platform: string,
): ReturnAddresses {
  const scheme = domain?.[`${platform}Scheme`];
  if (!scheme || typeof scheme !== 'string') return addresses;
  return mapAddresses(addresses, (address) => address.replace(location.origin, () => scheme));
}
