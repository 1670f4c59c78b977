import { Data } from '../data';
import { Discount } from '../discounts/discount';
import { discountIdOfLineKey, getUnlockMax, getUnlockType, unlockLineKey } from './unlock-rules';

describe('unlock rules', () => {
  it.each([
    ['D1', 'O2', 'D1#O2'],
    [12, null, '12'],
  ])('names the line of discount %s and offer %s', (discountId, offerId, key) => {
    expect(unlockLineKey(discountId, offerId)).toBe(key);
    expect(discountIdOfLineKey(key)).toBe(`${discountId}`);
  });

  it.each([
    [2, 3, 5, 5],
    [2, 3, 0, 6],
    [2, 3, undefined, 6],
  ])('allows %s units for each of %s applications, at most %s', (max, applications, cap, expected) => {
    expect(getUnlockMax(max, applications, cap)).toBe(expected);
  });

  it.each([
    [['reward', 'code'], 'promoCode'],
    [['couponSet', 'reward', 'total'], 'reward'],
    [['total'], 'others'],
    [[], 'others'],
  ])('takes the last deciding condition of %j', (types, expected) => {
    const discount = Data.toData(Discount, { conditions: types.map((type) => ({ type })) });
    expect(getUnlockType(discount)).toBe(expected);
  });
});
