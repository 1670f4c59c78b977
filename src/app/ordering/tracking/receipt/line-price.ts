import type { PlacedItem, PlacedLine } from '../../../model/order/placed-order';

/** What stands in the price column beside an item. */
export interface ColumnPrice {
  amount?: number;
  points?: number;
  /** The whole line is paid with points. */
  isPointsLine?: boolean;
}

export function linePrice({ total, usedPoints, quantity }: PlacedLine, orderType?: string): ColumnPrice {
  const isPointsLine = total === 0 && typeof usedPoints === 'number' && usedPoints >= 0;
  if (orderType === 'byod') return { amount: total ?? 0, isPointsLine };
  if (isPointsLine) return { points: usedPoints * quantity, isPointsLine };
  return total && total > 0 && !usedPoints ? { amount: total * quantity } : {};
}

/** Of one unit of something chosen with the main item. */
export function choicePrice({ price = 0, points = 0 }: PlacedItem): ColumnPrice {
  return { ...(price > 0 && { amount: price }), ...(points > 0 && { points }) };
}
