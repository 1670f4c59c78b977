import type { Unlock } from '../data/menu-builder';
import { cents, grant, type Bill } from './bill';
import { readList } from './lines';

/** What a code or a large order lets the guest add. The app brings it into the order, so it is offered only until then. */
export function applyUnlocks(bill: Bill): void {
  const lines = readList(bill.order['orderitems']);
  const categoryIds: number[] = [];
  const items: Record<number, object> = {};
  for (const unlock of bill.store.menu.discounts.filter((discount) => isEarned(discount, bill))) {
    const { id, benefits } = unlock;
    grant(bill, { ...unlock, amount: 0 });
    if (lines.some(({ discountId }) => String(discountId).split('#')[0] === String(id))) continue;
    if (benefits.some(({ type }) => type === 'unlock')) categoryIds.push(id);
    else items[id] = {};
  }
  Object.assign(bill.answer, {
    availableUnlockDiscountIds: categoryIds,
    availableUnlockItemDiscounts: items,
  });
}

export function isUnlock({ benefits }: Unlock): boolean {
  return benefits.some(({ type }) => type.startsWith('unlock'));
}

function isEarned(discount: Unlock, { answer, total }: Bill): boolean {
  const codes = (answer['promoCodes'] as string[]).map((code) => code.toUpperCase());
  return (
    isUnlock(discount) &&
    discount.conditions.every(({ type, code = '', amount }) =>
      type === 'total' ? total >= cents(amount) : codes.includes(code),
    )
  );
}
