import type { Membership, TierPolicy } from '../../model/member/member';
import { calcIsMax, genNextTierName, genRemainingPoints } from '../../model/member/tiers';

/** The points that are missing to the next tier. None at the top, or where the programme has no tiers. */
export function tierHint(
  membership: Membership | null,
  policies: readonly TierPolicy[] | undefined,
): { points: string; tier: string } | null {
  if (!membership?.memberTierPolicy || !policies?.length || calcIsMax(membership, policies)) return null;
  return { points: genRemainingPoints(membership), tier: genNextTierName(membership, policies) };
}
