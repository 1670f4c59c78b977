import { texts, type Texts } from './texts';

export const PERCENT = 20;

function forRole(id: number, role: string, name: Texts, cards: number) {
  return {
    id,
    ...texts('name', name),
    priority: 30 - id,
    enabledStoreIds: [],
    modes: [],
    conditions: [{ type: 'demo', demos: [role] }],
    benefits: [{ type: 'percent', percent: PERCENT, max: cards, paxDiscountable: true }],
  };
}

/** For the context of a brand in the Philippines, and for the menus of its stores. */
export const idCardDiscounts = [
  forRole(20, 'elder', ['Senior citizen: 20 % off', '長者八折', '高齢者20%オフ'], 2),
  forRole(21, 'disability', ['PWD: 20 % off', '身心障礙人士八折', '障がい者20%オフ'], 4),
];
