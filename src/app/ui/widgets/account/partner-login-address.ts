import { withoutSession } from '../../../model/links';
import { objectToParams } from '../../../model/query-text';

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
  const redirectUri = `${origin}/auth/verify?${objectToParams({ page, ...ids })}`;
  return `${api}/api/v1/crm/oauth.json?${objectToParams({ redirectUri, ...ids })}`;
}
