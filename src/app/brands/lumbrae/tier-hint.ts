import type { Membership } from '../../model/member/member';

export interface TierPolicy {
  tier?: string;
  name?: string;
}

/** The points that are missing to the next tier. None at the top, or where the programme has no tiers. */
export function tierHint(
  membership: Membership | null | undefined,
  policies: readonly TierPolicy[] | undefined,
): { points: number | string; tier: string } | null {
  const own = membership?.memberTierPolicy;
  if (!own || !policies?.length) return null;
  const threshold = Number(own.pointsToNextTier ?? 0);
  const top = policies.length - 1;
  if (own.tier && own.tier === policies[top].tier && !threshold) return null;
  const at = own.tier ? policies.findIndex(({ tier }) => tier === own.tier) : -1;
  const missing = Math.max(0, threshold - Number(membership.tierPoints ?? 0));
  return {
    points: Number.isInteger(missing) ? missing : missing.toFixed(2),
    tier: at < 0 ? '' : (policies[Math.min(at + 1, top)].name ?? ''),
  };
}
