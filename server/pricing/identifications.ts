import { idCardDiscounts, PERCENT } from '../data/id-card-discounts';
import { discountOf, grant, type Bill } from './bill';
import { readList } from './lines';

/** Each card takes its part off one person's share of the bill. */
export function applyIdentifications(bill: Bill): void {
  const cards = readList(bill.order['identifications']);
  const discount = idCardDiscounts.find(({ conditions }) => conditions[0]?.demos[0] === cards[0]?.['role']);
  if (!discount || !bill.store.menu.discounts.some(({ id }) => id === discount.id)) return;
  const share = cards.length / Math.max(cards.length, Number(bill.order['groupSize']) || 0);
  grant(bill, { ...discount, amount: Math.round(((bill.total - discountOf(bill)) * share * PERCENT) / 100) });
}
