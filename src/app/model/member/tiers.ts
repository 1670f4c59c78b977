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
  return (
    canRenew(membership, crm) || !!crm?.memberTierPolicies?.some((policy) => isSoldTo(policy, membership))
  );
}

export interface TierProgress {
  isMax: boolean;
  points: number;
  goal: number;
  /** In percent; it can exceed 100. */
  value: number;
  remaining: string;
  nextTierName: string;
}

export function tierProgress(
  membership: Membership | null,
  policies: readonly TierPolicy[] = [],
): TierProgress {
  const tier = membership?.memberTierPolicy?.tier;
  const points = membership?.tierPoints ?? 0;
  const goal = membership?.memberTierPolicy?.pointsToNextTier ?? 0;
  const at = tier ? policies.findIndex((policy) => policy.tier === tier) : -1;
  const remaining = Math.max(goal - points, 0);
  return {
    isMax: !!tier && tier === policies.at(-1)?.tier && !goal,
    points,
    goal,
    value: goal ? (points * 100) / goal : 0,
    remaining: Number.isInteger(remaining) ? String(remaining) : remaining.toFixed(2),
    nextTierName: at < 0 ? '' : ((policies[at + 1] ?? policies[at]).name ?? ''),
  };
}
