import type { UnlockEntry } from '../../../engine/cart/unlock-cart';
import type { OrderManager } from '../../../engine/order/order-manager';
import { OrderItem } from '../../../model/items/order-item';

/** The lines of the holding order that belong to an entry: those of its category, and of its item where it has one. */
export function heldLines(holding: OrderManager | null, { store, category, item }: UnlockEntry): OrderItem[] {
  const itemIds = item && [item, ...(item.variations ?? [])].map(({ id }) => id);
  return (holding?.findOm(store.id)?.order?.orderitems ?? []).filter(
    (line) =>
      line.categoryId === category.id &&
      (!itemIds || itemIds.some((id) => id === OrderItem.getMainItem(line)?.id)),
  );
}

export function heldUnits(holding: OrderManager | null, entry: UnlockEntry): number {
  return heldLines(holding, entry).reduce((units, { quantity }) => units + quantity, 0);
}

export function leastUnits({ min, max }: UnlockEntry): number {
  return Math.min(min, max);
}
