import type { Discount } from '../discounts/discount';

export type UnlockType = 'promoCode' | 'reward' | 'others';

/** Between the discount id and the offer id in the key of an unlocked line. */
export const DISCOUNT_ID_OFFER_ID_SEPARATOR = '#';

export function unlockLineKey(
  discountId: number | string | undefined,
  offerId?: number | string | null,
): string {
  return offerId ? `${discountId}${DISCOUNT_ID_OFFER_ID_SEPARATOR}${offerId}` : `${discountId}`;
}

export function discountIdOfLineKey(key: number | string): string {
  return `${key}`.split(DISCOUNT_ID_OFFER_ID_SEPARATOR)[0];
}

/** What the guest used to get the discount; the last condition that says so decides. */
export function getUnlockType(discount: Pick<Discount, 'conditions'> | null | undefined): UnlockType {
  let type: UnlockType = 'others';
  for (const condition of discount?.conditions ?? []) {
    if (condition.type === 'code' || condition.type === 'couponSet') {
      type = 'promoCode';
    } else if (condition.type === 'reward') {
      type = 'reward';
    }
  }
  return type;
}

export function getUnlockMax(maxPerApplication: number, applications: number, cap?: number | null): number {
  const max = maxPerApplication * applications;
  return cap ? Math.min(max, cap) : max;
}
