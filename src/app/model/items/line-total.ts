import { RoundingHelper } from '../rounding-helper';
import type { Item } from './item';

/** Units that a set already includes are free. */
export function chargedQuantity(quantity: number, included: number | undefined): number {
  return included ? Math.max(quantity - included, 0) : quantity;
}

/** What the chosen units of an item cost. */
export function chosenPrice(item: Pick<Item, 'price' | 'baseQty'>, quantity: number): number {
  return RoundingHelper.round((item.price || 0) * chargedQuantity(quantity, item.baseQty), 2);
}

/** The price of one unit of a line: all of its items, modifiers included. */
export function lineTotal(items: readonly Item[]): number {
  return RoundingHelper.round(
    items.reduce((total, item) => total + chosenPrice(item, item.quantity), 0),
    2,
  );
}
