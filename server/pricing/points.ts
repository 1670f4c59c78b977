import { fail, type Bill } from './bill';

/** Items that are bought with points. */
export function applyPoints(bill: Bill): void {
  const needed = bill.lines.reduce(
    (sum, { quantity: times, picks }) =>
      sum + times * picks.reduce((points, { item, quantity }) => points + quantity * (item.points ?? 0), 0),
    0,
  );
  if (!needed) return;
  bill.answer['usedPointsForItem'] = needed;
  if (needed > Number(bill.member?.membership?.['usablePoints'] ?? 0))
    fail(bill, 470, 'You do not have enough points for this order.');
}
