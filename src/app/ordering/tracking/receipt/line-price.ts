import type { PlacedItem, PlacedLine, PlacedOrder } from '../../../model/order/placed-order';
import { RoundingHelper } from '../../../model/rounding-helper';

/** What stands in the price column beside an item. */
export interface ColumnPrice {
  amount?: number;
  points?: number;
  /** The whole line is paid with points. */
  isPointsLine?: boolean;
}

/** Some backends price the lines of a table as a whole, others by the unit as in all orders: the order's own sum tells. */
function pricesWholeLines({ total, orderitems, subs }: PlacedOrder): boolean {
  const lines = orderitems?.length ? orderitems : (subs ?? []).flatMap((sub) => sub.orderitems ?? []);
  const sumOf = (some: PlacedLine[]) =>
    RoundingHelper.sum(some.map((line) => (line.total ?? 0) * line.quantity));
  // What staff have taken off the order may count or not.
  return ![sumOf(lines), sumOf(lines.filter(({ voided }) => !voided))].includes(Number(total));
}

export function linePrice({ total, usedPoints, quantity }: PlacedLine, order: PlacedOrder): ColumnPrice {
  const isPointsLine = total === 0 && typeof usedPoints === 'number' && usedPoints >= 0;
  if (order.type === 'byod')
    return { amount: (total ?? 0) * (pricesWholeLines(order) ? 1 : quantity), isPointsLine };
  if (isPointsLine) return { points: usedPoints * quantity, isPointsLine };
  return total && total > 0 && !usedPoints ? { amount: total * quantity } : {};
}

/** Of one unit of something chosen with the main item. */
export function choicePrice({ price = 0, points = 0 }: PlacedItem): ColumnPrice {
  return { ...(price > 0 && { amount: price }), ...(points > 0 && { points }) };
}
