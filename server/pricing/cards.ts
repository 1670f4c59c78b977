import { PERCENT, PREFIX, cardDiscount } from '../data/card-discount';
import { cardOf } from '../pay/test-cards';
import { discountOf, grant, type Bill } from './bill';

/** The card comes with the charge, in a calculation as in the post. Only methods that show the final price first take part. */
export function applyCardDiscount(bill: Bill): void {
  const charge = bill.order['charge'] as { calCreditCardCondition?: boolean } | undefined;
  const card = charge?.calCreditCardCondition && cardOf(charge);
  if (!card || !bill.store.menu.discounts.some(({ id }) => id === cardDiscount.id)) return;
  bill.answer['maskedCard'] = { value: `•••• ${card.last4}`, expireMonth: 12, expireYear: 2034 };
  if (card.first4 === PREFIX)
    grant(bill, { ...cardDiscount, amount: Math.round(((bill.total - discountOf(bill)) * PERCENT) / 100) });
}
