/*
 * Builds the table of membership tiers and derives from it what a membership shows about its own
 * tier. The table's order is the ladder, so a tier's successor is simply the entry after it.
 */
import { texts, type Texts } from './texts';

function policy(
  id: number,
  name: Texts,
  pointsToNextTier: number,
  description: string,
  sale: { activateFee?: number; purchasableForTierIds?: number[]; pointRatio?: number } = {},
) {
  const names = texts('name', name);
  // `tier` repeats the English name, which tierFields searches for.
  return { id, tier: names.name, ...names, description, pointsToNextTier, showProgressBar: true, ...sale };
}

/** The lowest first. */
export const tierPolicies = [
  policy(6001, ['Basic', '普通', 'ベーシック'], 300, 'A point for every dollar.'),
  policy(6002, ['Silver', '銀卡', 'シルバー'], 1000, 'A point for every dollar.\nA drink on your birthday.'),
  policy(
    6003,
    ['Gold', '金卡', 'ゴールド'],
    2000,
    'Dishes for Gold members only.\nA cake on your birthday.',
    {
      activateFee: 18,
      purchasableForTierIds: [6001, 6002, 6003],
    },
  ),
  policy(6004, ['Platinum', '白金卡', 'プラチナ'], 0, 'All that Gold has.\nTwo points for every dollar.', {
    activateFee: 48,
    purchasableForTierIds: [6002, 6003, 6004],
    pointRatio: 0.5,
  }),
];

/** What a membership says about its tier. */
export function tierFields(tier: string) {
  const at = tierPolicies.findIndex((each) => each.tier === tier);
  // For Silver the slice starts at index 1 and gives Silver and Gold; Platinum is last, so its
  // `next` is undefined.
  const [own, next] = tierPolicies.slice(at);
  // The underscore leaves out plain `name`; `name_zh` then becomes `tierName_zh`.
  const names = Object.entries(own ?? {}).filter(([field]) => field.startsWith('name_'));
  return {
    tier,
    tierName: tier,
    ...Object.fromEntries(names.map(([field, name]) => [field.replace('name', 'tierName'), name])),
    memberTierPolicy: { ...own, nextTierPolicy: next && { id: next.id, name: next.name } },
  };
}
