import type { Membership, TierPolicy } from './member';
import { calcIsMax, calcProgress, canPurchase, canRenew, genNextTierName, genRemainingPoints } from './tiers';

const silver: TierPolicy = { id: 1, tier: 's', name: 'Silver' };
const gold: TierPolicy = { id: 2, tier: 'g', name: 'Gold', purchasableForTierIds: [1, 2] };

afterEach(() => vi.useRealTimers());

it.each([
  ['2027-04-29', '2027-06-30', 2, false],
  ['2027-04-30', '2027-06-30', 2, true],
  ['2027-06-30', '2027-07-31', 1, true],
  ['2027-06-30', '2027-06-30', 0, false],
  ['2027-06-30', undefined, 2, false],
])('on %s a membership until %s with %i months to renew can be renewed: %s', (today, expire, months, can) => {
  vi.setSystemTime(new Date(`${today}T00:01`));
  expect(canRenew({ expire: expire && `${expire}T23:00` }, { earliestRenewablePeriod: months })).toBe(can);
});

it.each<[string, Membership, string[]]>([
  ['an upgrade', { memberTierPolicy: silver }, ['Gold']],
  ['no early renewal', { memberTierPolicy: gold }, []],
  ['the own tier once it has expired', { memberTierPolicy: gold, status: 'expired' }, ['Gold']],
  ['nothing without a tier', { status: 'expired' }, []],
])('offers %s', (_, membership, names) => {
  const offered = [silver, gold].filter((policy) => canPurchase(policy, membership, {}));
  expect(offered.map(({ name }) => name)).toEqual(names);
});

it.each([
  ['s', 150, 200, { value: 75, remaining: '50', nextTierName: 'Gold', isMax: false }],
  ['s', 250, 200, { value: 125, remaining: '0' }],
  ['s', 187.5, 200, { remaining: '12.50' }],
  ['s', 10, 0, { value: 0, isMax: false }],
  ['g', 10, 0, { isMax: true }],
  ['g', 10, 500, { isMax: false, nextTierName: 'Gold' }],
  ['other', 10, 500, { nextTierName: '' }],
])('tier %s with %d of %d points', (tier, tierPoints, pointsToNextTier, progress) => {
  const membership = { tierPoints, memberTierPolicy: { tier, pointsToNextTier } };
  const policies = [silver, gold];
  expect({
    isMax: calcIsMax(membership, policies),
    value: calcProgress(membership),
    remaining: genRemainingPoints(membership),
    nextTierName: genNextTierName(membership, policies),
  }).toMatchObject(progress);
});
