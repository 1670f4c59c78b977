import { canAfford, groupOffers, sortActive } from './offer-groups';
import { monthBefore } from './reward.service';

const ids = (offers: { id: string }[]) => offers.map(({ id }) => id).join(' ');

describe('the groups of coupons', () => {
  const offers = [
    { id: 'used-late', used: true, usedDate: 90, expire: 95 },
    { id: 'upcoming', start: 101 },
    { id: 'over-late', expire: 99 },
    { id: 'used-early', used: true, usedDate: 10 },
    { id: 'over-early', expire: 20 },
    { id: 'last-moment', expire: 100 },
    { id: 'endless' },
  ];

  it('counts a used coupon as used also after its end, and lists the past oldest first', () => {
    const { active, used, expired } = groupOffers(offers, false, 100);
    expect([active, used, expired].map(ids)).toEqual([
      'upcoming last-moment endless',
      'used-early used-late',
      'over-early over-late',
    ]);
  });

  it('can leave out those that have not begun', () => {
    expect(ids(groupOffers(offers, true, 100).active)).toBe('last-moment endless');
  });

  it.each([
    ['asc', 'b c a'],
    ['expiryAsc', 'b c a'],
    ['desc', 'a c b'],
    ['expiryDesc', 'a c b'],
    ['createAsc', 'c a b'],
    ['createDesc', 'b a c'],
    ['unknown', 'a b c'],
  ])('sorts by "%s", with those that lack a date last', (sorting, order) => {
    const active = [
      { id: 'no-start', expire: 1 },
      { id: 'a', start: 1, expire: 9, create: 2 },
      { id: 'no-end', start: 1 },
      { id: 'b', start: 1, expire: 3, create: 4 },
      { id: 'c', start: 1, expire: 5 },
    ];
    expect(ids(sortActive(active, sorting))).toBe(`${order} no-start no-end`);
  });

  it('asks for the past from the last day of a shorter month', () => {
    expect(new Date(monthBefore(new Date(2027, 2, 31, 9)))).toEqual(new Date(2027, 1, 28, 9));
    expect(new Date(monthBefore(new Date(2027, 0, 31, 9)))).toEqual(new Date(2026, 11, 31, 9));
  });
});

it.each([
  [1000, 1000, true],
  [999, 1000, false],
  [undefined, 0, true],
  [500, undefined, false],
])('%s points buy a reward that costs %s: %s', (points, cost, result) => {
  expect(canAfford(points, { cost })).toBe(result);
});
