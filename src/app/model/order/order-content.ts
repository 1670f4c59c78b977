import type { ItemGroup } from '../items/item';
import type { OrderItem } from '../items/order-item';
import type { Order } from './order';

/** Equal for lines that the kitchen makes alike, in whatever order the guest chose. */
export function dishOf({ categoryId, groups }: OrderItem): string {
  const listed = (each: readonly ItemGroup[] | null): string[] =>
    (each ?? [])
      .flatMap(({ id: groupId, items }) =>
        items.map(({ id, quantity, custom, mgroups }) =>
          JSON.stringify([groupId, id, quantity, custom?.message ?? [], custom?.recipient, listed(mgroups)]),
        ),
      )
      .sort();
  return `${categoryId} ${String(listed(groups))}`;
}

/** What is bought, and at which store. Prices, names and codes don't matter, and neither does the order of the lines. */
export function dishesOf({ id, storeId, courtId, orderitems, subs = [] }: Order): string {
  const lines = orderitems.filter(({ quantity }) => quantity > 0);
  return JSON.stringify([
    // Only a table's bill has an id before it is posted.
    id,
    // In a food court it is the store that was entered first.
    courtId ? { courtId } : storeId,
    lines.map((line) => JSON.stringify([dishOf(line), line.quantity, line.note || ''])).sort(),
    subs
      .filter(({ orderitems: { length } }) => length)
      .map(dishesOf)
      .sort(),
  ]);
}
