import { Data } from '../../model/data';
import type { Category } from '../../model/items/category';
import { createEmptyCategory } from '../../model/items/copies';
import { Item } from '../../model/items/item';
import { OrderItem } from '../../model/items/order-item';
import { wholeQuantity } from '../../model/order/order-lines';
import type { Menu, Store } from '../../model/store/store';
import { offeredModifiers } from './offered-modifiers';
import { OrderItemBuilder } from './order-item-builder';

/** An order as it is stored or posted, or an order record. */
export interface SavedOrder {
  uuid?: string;
  storeId?: number;
  orderitems?: object[] | null;
  subs?: SavedOrder[] | null;
}

/** What a guest pays for a dish and its modifiers follows today's menu. */
const pricedFields = ['price', 'points', 'taxGroup'] as const;

/** What of a dish is not the guest's choice either. */
const offeredFields = ['min', 'max', 'baseQty', 'absentId', 'backendId', 'setLayout'] as const;

/** Stored orders lack these fields, and the charges of the rebuilt order depend on them. */
const unsavedFields = [
  'handling',
  'packing',
  'serviceChargeable',
  'discountable',
  'marker',
  'mgroup',
  'pgroupId',
  'messageLimit',
  'messageMaxLength',
  'messageOptional',
  'printName',
  'printers',
  'tags',
  'extra',
] as const;

function takeFields(from: Item, to: Item, fields: readonly (keyof Item)[]): void {
  for (const field of fields) {
    Object.assign(to, { [field]: from[field] });
  }
}

/** A stored line as a record of its own, and as like a new line of the store as it can be without a menu. */
export function readSavedLine(saved: object, storeId: number): OrderItem {
  const line = Data.toData(OrderItem, saved);
  const { categoryId: id, cgroupId, departmentId } = line;
  line.category = createEmptyCategory({ id, cgroupId, departmentId, ...line.category } as Category);
  line.storeId = storeId;
  line.quantity = wholeQuantity(line.quantity);
  for (const item of OrderItem.getFlattenItems(line, true)) {
    item.quantity = wholeQuantity(item.quantity, item.modifier ? 0 : 1);
    line.modifiable ||= item.modifiable;
  }
  return line;
}

/** Builds a stored line anew from the menu. Throws when the menu no longer has one of its parts. */
export function rebuildLine(store: Store, menu: Menu, saved: OrderItem): OrderItem {
  const builder = new OrderItemBuilder(store);
  builder.setCategory(found(menu.cmap?.[saved.categoryId ?? ''], 'category', saved.categoryId));

  saved.groups.forEach((savedGroup, position) => {
    const group = found(menu.gmap?.[savedGroup.id], 'group', savedGroup.id);
    for (const savedItem of savedGroup.items) {
      const item = found(
        group.items.find(({ id }) => id === savedItem.id),
        'item',
        savedItem.id,
      );
      takeFields(item, savedItem, [...pricedFields, ...offeredFields, ...unsavedFields]);
      const modifiers = found(
        offeredModifiers(menu, item, savedItem.mgroups ?? []),
        'modifier',
        savedItem.id,
      );
      savedItem.mgroups = modifiers.length ? modifiers : null;
      for (const { id: groupId, items } of modifiers) {
        for (const modifier of items) {
          const offered = menu.gmap?.[groupId]?.items.find(({ id }) => id === modifier.id);
          takeFields(found(offered, 'modifier', modifier.id), modifier, [...pricedFields, ...unsavedFields]);
        }
      }
      builder.setItem(group, savedItem, position, savedItem.quantity, true, true);
    }
  });

  const line = found(builder.build(saved.quantity), 'line', saved.categoryId);
  found(OrderItem.getMainItem(line), 'main item', saved.categoryId);
  line.combo = !!saved.combo;
  line.note = saved.note;
  return line;
}

/** Completes a line that came back without its menu. It stays the same record: rows and open questions hold it. */
export function relinkLine(store: Store, menu: Menu, line: OrderItem): void {
  if (line.category?.groups.length) {
    return;
  }
  const { recommended, discountId } = line;
  try {
    Object.assign(line, rebuildLine(store, menu, readSavedLine(line, store.id)), { recommended, discountId });
  } catch (error) {
    // The check of the cart asks the guest about it.
    console.warn('A line is not on the menu', error);
  }
}

function found<T>(part: T | null | undefined, kind: string, id: unknown): T {
  if (!part) {
    throw new Error(`The menu has no ${kind} ${String(id)}`);
  }
  return part;
}
