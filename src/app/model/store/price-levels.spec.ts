import { Data } from '../data';
import { Member } from '../member/member';
import { processMenu } from './menu-links';
import {
  applyPriceLevel,
  applyTierLevel,
  pickPriceRule,
  pickPriceTierRule,
  spotPeriodLevel,
} from './price-levels';
import { Menu, Store } from './store';

const store = Data.toData(Store, { id: 1, openings: { always: true } });
const gold = Data.toData(Member, { membership: { tier: 'gold' } });
const to = (member: Member | null, mode = 'takeaway') => ({ time: 0, mode, member, store });

describe('price rules', () => {
  const plain = { level: 2, priority: 5, users: ['guest'] };
  const better = { level: 3, users: ['guest'], modes: ['takeaway'] };

  it.each([
    ['a better rule needs a higher priority', [plain, { ...better, priority: 5 }], 2],
    ['and then replaces the first', [plain, { ...better, priority: 6 }], 3],
    ['the first best one stays', [{ ...better, priority: 5 }, plain], 3],
    ['rules for members are not for guests', [{ level: 4, users: ['member'] }], 1],
    ['rules for a tier are not for everybody', [{ level: 4, tier: 'gold' }], 1],
  ])('%s', (_name, priceRules, level) => {
    expect(pickPriceRule(Data.toData(Menu, { priceRules }), to(null)).level).toBe(level);
  });

  it('a table keeps the level that the current period grants to it', () => {
    const at = (time: string) => +new Date(`2024-12-24T${time}:00`);
    const periods = [
      { code: 'L', startTime: '11:00', endTime: '14:59', start: 1, end: 2 },
      { code: 'D', startTime: '15:00', endTime: '22:00', start: 1, end: 2, periodOverride: { L: 3 } },
    ];
    const diner = Data.toData(Store, { id: 1, menu: { periods } });
    expect(spotPeriodLevel(diner, { open: at('14:00') }, at('14:00'), at('16:00'))).toBe(3);
    expect(spotPeriodLevel(diner, { open: at('15:30') }, at('15:30'), at('16:00'))).toBeUndefined();
    expect(spotPeriodLevel(diner, null, null, at('16:00'))).toBeUndefined();
  });
});

describe('price levels', () => {
  const priceRules = [
    { level: 1, displayPriceType: 'strikethrough', displayPriceLevel: 4 },
    { level: 2, tier: 'gold', priority: 1 },
  ];
  const items = [
    { id: 1, price: 50, price2: 40, price4: 60, memberTier: ['gold'] },
    { id: 2, price: 30 },
  ];
  const menu = processMenu(Data.toData(Menu, { priceRules, groups: [{ id: 10, items }] }));
  const prices = () => menu.gmap![10].items.map(({ price }) => price);

  it('leave a tier the price of all members where no rule is for it alone', () => {
    const rules = [{ level: 1 }, { level: 3, priority: 1, users: ['member'] }];
    const members = processMenu(
      Data.toData(Menu, {
        priceRules: rules,
        groups: [{ id: 10, items: [{ id: 1, price: 42, price3: 36, memberTier: ['gold'] }] }],
      }),
    );
    const plain = pickPriceRule(members, to(gold));
    applyPriceLevel(members, plain);
    applyTierLevel(members, 'gold', pickPriceTierRule(members, to(gold)), plain.level);
    expect(members.gmap![10].items[0].price).toBe(36);
  });

  it('give the member price, and the loaded one back after signing out', () => {
    applyPriceLevel(menu, pickPriceRule(menu, to(gold)));
    applyTierLevel(menu, 'gold', pickPriceTierRule(menu, to(gold)), 1);
    expect(prices()).toEqual([40, 30]);
    expect(menu.gmap![10].items[0].originalPrice).toBe(50);

    applyPriceLevel(menu, pickPriceRule(menu, to(null)));
    expect(prices()).toEqual([50, 30]);
    expect(menu.gmap![10].items[0]).toMatchObject({
      showSpecialPrice: true,
      regularPrice: 60,
      specialPrice: 50,
    });
  });
});
