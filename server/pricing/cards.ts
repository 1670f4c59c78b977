import { texts } from '../data/texts';
import { cardOf } from '../pay/test-cards';
import { discountOf, grant, type Bill } from './bill';

const PREFIX = '4242';
const PERCENT = 10;

/** For the menu of a store that gives it. */
export const cardDiscount = {
  id: 10,
  ...texts('name', ['Partner card: 10 % off', '合作信用卡九折', '提携カードで10%オフ']),
  conditions: [{ type: 'cardprefix', code: PREFIX }],
  benefits: [{ type: 'percent', percent: PERCENT }],
};

/** The card comes with the charge, in a calculation as in the post. Only methods that show the final price first take part. */
export function applyCardDiscount(bill: Bill): void {
  const charge = bill.order['charge'] as { calCreditCardCondition?: boolean } | undefined;
  const card = charge?.calCreditCardCondition && cardOf(charge);
  if (!card || !bill.store.menu.discounts.some(({ id }) => id === cardDiscount.id)) return;
  bill.answer['maskedCard'] = { value: `•••• ${card.last4}`, expireMonth: 12, expireYear: 2034 };
  if (card.first4 === PREFIX)
    grant(bill, { ...cardDiscount, amount: Math.round(((bill.total - discountOf(bill)) * PERCENT) / 100) });
}
