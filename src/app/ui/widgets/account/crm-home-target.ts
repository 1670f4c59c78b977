import type { Params } from '@angular/router';

type Id = number | string;

export interface CrmHomeContext {
  brandId?: Id;
  groupId?: Id;
  storeId?: Id | null;
  courtId?: Id;
  crm?: { brandId?: unknown };
}

export interface CrmHomeOrigin {
  /** Store and mode of the page that the member leaves, when both are settled. */
  storeId?: Id;
  mode?: string;
  /** Brand that the page's address names. */
  addressBrand?: Id | null;
  /** The page is shown by the phone app. */
  inApp: boolean;
}

/**
 * Where "my account" leads, with the query to merge into the page's own; a null value removes the key. Undefined when the
 * context belongs to no group.
 */
export function crmHomeTarget(
  context: CrmHomeContext,
  { storeId, mode, addressBrand, inApp }: CrmHomeOrigin,
): { path: string; query: Params } | undefined {
  const { brandId, groupId, courtId } = context;
  const crmBrand = brandId ?? (context.crm?.brandId as Id | undefined);
  const query: Params = { back: null, ...(storeId && { storeId }), ...(mode && { mode }) };

  if (inApp) {
    return { path: `/app/membership/brand/${brandId}`, query: { ...query, brandId: addressBrand ?? null } };
  }
  if (addressBrand) return { path: `/crm/brand/${brandId}/home`, query: { ...query, brandId: addressBrand } };
  if (!groupId) return undefined;
  if (!crmBrand) return { path: `/crm/group/${groupId}/home`, query };
  if (courtId) query['courtId'] = courtId;
  if (!context.storeId) query['brandId'] = crmBrand;
  return { path: `/crm/brand/${crmBrand}/home`, query };
}
