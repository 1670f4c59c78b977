import type { Item } from '../data/menu-builder';
import { itemsOf, type Store } from '../data/stores';
import { ApiError } from '../http';
import type { Line } from '../pricing/lines';

/** How many are left of the items that can run out. */
type Stock = Map<number, number>;

const stocks = new Map<number, Stock>();

export function stockOf(store: Store): Stock {
  let stock = stocks.get(store.id);
  if (!stock) {
    const limited = [...itemsOf(store).values()].filter((item) => item.inventory !== -1);
    stock = new Map(limited.map((item) => [item.id, item.inventory]));
    stocks.set(store.id, stock);
  }
  return stock;
}

/** The stock as staff have counted it. */
export function countStock(store: Store): void {
  stocks.delete(store.id);
}

/** What an order needs of the stock, and from which count it was taken; from none while it is given back. */
interface Hold {
  store: Store;
  needs: Map<Item, number>;
  from?: Stock;
}

/** By the order's uuid. */
const holds = new Map<string, Hold>();

/** Takes the limited items of the lines, in place of what this order had; refused when there are not enough. */
export function holdStock(uuid: string, store: Store, lines: Line[]): void {
  releaseStock(uuid);
  const needs: Hold['needs'] = new Map();
  for (const { quantity: times, picks } of lines)
    for (const { item, quantity } of picks) {
      // Picks are beyond what comes with the dish, which the kitchen takes from the same stock.
      const units = quantity && quantity + (item.baseQty ?? 0);
      needs.set(item, (needs.get(item) ?? 0) + times * units);
    }
  holds.set(uuid, { store, needs });
  holdAgain(uuid);
}

/** For a guest who pays after all: others may have bought it since it was given back. */
export function holdAgain(uuid: string): void {
  const hold = holds.get(uuid);
  if (!hold || hold.from) return;
  const stock = stockOf(hold.store);
  // Below 0 are marks, such as that of an item that is being prepared.
  const limited = [...hold.needs].filter(([{ id }]) => (stock.get(id) ?? -1) >= 0);
  for (const [{ id, name }, quantity] of limited) {
    const left = stock.get(id)!;
    if (quantity > left)
      throw new ApiError(409, 'SOLD_OUT', left ? `Only ${left} left of ${name}.` : `${name} is sold out.`);
  }
  for (const [{ id }, quantity] of limited) stock.set(id, stock.get(id)! - quantity);
  hold.from = stock;
}

export function releaseStock(uuid: string): void {
  const hold = holds.get(uuid);
  hold?.needs.forEach((quantity, { id }) => {
    const left = hold.from?.get(id) ?? -1;
    if (left >= 0) hold.from!.set(id, left + quantity);
  });
  delete hold?.from;
}
