import { amountPlaces } from '../currency';
import { RoundingHelper } from '../rounding-helper';
import type { Item } from './item';

/** Units that a set already includes are free. */
export function chargedQuantity(quantity: number, included: number | undefined): number {
  return included ? Math.max(quantity - included, 0) : quantity;
}

/** What the chosen units of an item cost. */
export function chosenPrice(
  item: Pick<Item, 'price' | 'baseQty'>,
  quantity: number,
  currency: string | undefined,
): number {
  const price = (item.price || 0) * chargedQuantity(quantity, item.baseQty);
  return RoundingHelper.round(price, amountPlaces(currency));
}

/** The price of one unit of a line: all of its items, modifiers included. */
export function lineTotal(items: readonly Item[], currency: string | undefined): number {
  return RoundingHelper.sum(items.map((item) => chosenPrice(item, item.quantity, currency)));
}
