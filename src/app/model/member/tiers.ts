import dayjs from 'dayjs';
import type { Crm } from '../store/store-records';
import type { Membership, TierPolicy } from './member';

type Programme = Pick<Crm, 'memberTierPolicies' | 'earliestRenewablePeriod'> | undefined;

export function canRenew(membership: Membership | null, crm: Programme): boolean {
  if (membership?.status === 'expired') return true;
  const months = crm?.earliestRenewablePeriod ?? 0;
  if (months <= 0 || !membership?.expire) return false;
  return !dayjs(membership.expire).subtract(months, 'month').isAfter(dayjs(), 'day');
}

/** The tier is sold to members of this one's tier, whether or not it is time to renew. */
export function isSoldTo(policy: TierPolicy, membership: Membership | null): boolean {
  const id = membership?.memberTierPolicy?.id;
  return id !== undefined && !!policy.purchasableForTierIds?.includes(id);
}

export function isRenewal(policy: TierPolicy, membership: Membership | null): boolean {
  return policy.id === membership?.memberTierPolicy?.id;
}

export function canPurchase(policy: TierPolicy, membership: Membership | null, crm: Programme): boolean {
  return isSoldTo(policy, membership) && (!isRenewal(policy, membership) || canRenew(membership, crm));
}

export function canUpgrade(membership: Membership | null, crm: Programme): boolean {
  return !!crm?.memberTierPolicies?.some((policy) => canPurchase(policy, membership, crm));
}

/** The member holds the highest tier, and nothing is left to reach. */
export function calcIsMax(membership: Membership | null, policies: readonly TierPolicy[]): boolean {
  const { tier, pointsToNextTier } = membership?.memberTierPolicy ?? {};
  return !!tier && tier === policies.at(-1)?.tier && !pointsToNextTier;
}

/** In percent; it can exceed 100. */
export function calcProgress(membership: Membership | null): number {
  const goal = membership?.memberTierPolicy?.pointsToNextTier;
  return goal ? ((membership?.tierPoints ?? 0) * 100) / goal : 0;
}

export function genRemainingPoints(membership: Membership | null): string {
  const goal = membership?.memberTierPolicy?.pointsToNextTier ?? 0;
  const remaining = Math.max(goal - (membership?.tierPoints ?? 0), 0);
  return Number.isInteger(remaining) ? String(remaining) : remaining.toFixed(2);
}

export function genNextTierName(membership: Membership | null, policies: readonly TierPolicy[]): string {
  const tier = membership?.memberTierPolicy?.tier;
  const at = tier ? policies.findIndex((policy) => policy.tier === tier) : -1;
  return at < 0 ? '' : ((policies[at + 1] ?? policies[at]).name ?? '');
}
