import { texts } from './texts';

export const PREFIX = '4242';
export const PERCENT = 10;

/** For the menu of a store that gives it. */
export const cardDiscount = {
  id: 10,
  ...texts('name', ['Partner card: 10 % off', '合作信用卡九折', '提携カードで10%オフ']),
  conditions: [{ type: 'cardprefix', code: PREFIX }],
  benefits: [{ type: 'percent', percent: PERCENT }],
};
