import { sliderLink } from './lumbrae/slider-link';
import { tierHint } from './lumbrae/tier-hint';
import { featuredCategories } from './ph/featured-categories';
import { versionText } from './shell/version-text';

describe('the hint at the next tier', () => {
  const policies = ['A', 'B', 'C'].map((tier) => ({ tier, name: `Tier ${tier}` }));

  it.each([
    ['A', 500, 120, { points: '380', tier: 'Tier B' }],
    ['B', 500, 620, { points: '0', tier: 'Tier C' }],
    ['B', 100.5, undefined, { points: '100.50', tier: 'Tier C' }],
    ['C', 900, 100, { points: '800', tier: 'Tier C' }],
    ['C', 0, 100, null],
    ['X', 10, 0, { points: '10', tier: '' }],
  ])('in %s, with %s needed and %s earned', (tier, pointsToNextTier, tierPoints, hint) => {
    expect(tierHint({ tierPoints, memberTierPolicy: { tier, pointsToNextTier } }, policies)).toEqual(hint);
  });

  it('is absent without tiers', () => {
    expect(tierHint({ tier: 'A' }, policies)).toBeNull();
    expect(tierHint({ memberTierPolicy: { tier: 'A', pointsToNextTier: 5 } }, undefined)).toBeNull();
  });
});

describe('the link of a slide', () => {
  const [ios, android, app] = ['ios', 'android', '#rewards'].map((url) => ({ url }));
  const web = { url: 'en', url_ja: 'ja' };

  it.each([
    ['ios', { ios, android, app }, { kind: 'phone', url: 'ios' }],
    ['android', { ios, app }, { kind: 'app', url: '#rewards' }],
    ['web', { ios, android, default: web }, { kind: 'web', url: 'ja' }],
    ['web', { ios }, null],
    ['ios', undefined, null],
  ])('on %s with %j', (platform, links, link) => {
    expect(sliderLink({ id: 1, links }, platform, 'ja')).toEqual(link);
  });
});

describe('featured categories', () => {
  it.each([
    [['A'], undefined, []],
    [['A', 'A'], undefined, []],
    [['A', 'B', 'A'], undefined, [0, 1]],
    [[undefined, 'B', undefined], undefined, [0, 1, 2]],
    [['A', 'C', 'B'], { B: 1, A: 2 }, [2, 0, 1]],
    [['A', 'C', 'B'], { A: 0, B: 7 }, [2, 0, 1]],
  ])('%j in the order %j', (backendIds, positions, ids) => {
    const categories = Object.freeze(backendIds.map((backendId, id) => ({ id, backendId })));
    expect(featuredCategories(categories, positions).map(({ id }) => id)).toEqual(ids);
  });
});

it.each([
  ['2.4.0 (spring+2.4.118)', '2.4.118'],
  ['2.4.0+beta', '2.4.0+beta'],
])('shows the version %s as %s', (version, text) => expect(versionText(version)).toBe(text));
