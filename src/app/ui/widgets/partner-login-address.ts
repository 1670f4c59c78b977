import { withoutSession } from '../../model/links';

type Id = number | string | null | undefined;

interface Place {
  courtId?: Id;
  groupId?: Id;
  brandId?: Id;
  storeId?: Id;
}

/** The backend's sign-in address; the partner's answer leads to the verification page, and from there back to `route`. */
export function partnerLoginAddress(api: string, origin: string, route: string, place: Place): string {
  const { courtId, groupId, brandId, storeId } = place;
  const ids = { courtId, groupId, brandId, storeId };
  const page = withoutSession(route.replace(/\s*\(.*?\)\s*/g, ''));
  const redirectUri = `${origin}/auth/verify?${serialize({ page, ...ids })}`;
  return `${api}/api/v1/crm/oauth.json?${serialize({ redirectUri, ...ids })}`;
}

/** Form encoding writes blanks as "+", which the partner would keep. */
function serialize(params: Record<string, Id>): string {
  return Object.entries(params)
    .flatMap(([name, value]) => (value ? [`${name}=${encodeURIComponent(value)}`] : []))
    .join('&');
}
