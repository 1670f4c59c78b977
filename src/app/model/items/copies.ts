import { Category } from './category';
import { Item, ItemGroup } from './item';
import { OrderItem } from './order-item';

const categoryFields = [
  'id',
  'name',
  'type',
  'openings',
  'cgroupId',
  'departmentId',
  'periods',
  'igMode',
] as const satisfies readonly (keyof Category)[];

const groupFields = [
  'id',
  'backendId',
  'max',
  'min',
  'modifier',
  'repeat',
  'skippable',
  'tags',
  'printers',
  'defaultId',
  'pagerMode',
  'maxItemWeighting',
  'minItemWeighting',
] as const satisfies readonly (keyof ItemGroup)[];

const itemFields = [
  'id',
  'title',
  'baseQty',
  'absentId',
  'backendName',
  'price',
  'price0',
  'price1',
  'price2',
  'inventory',
  'handling',
  'setLayout',
  'quantity',
  'backendId',
  'printName',
  'images',
  'tags',
  'modifiable',
  'combo',
  'printers',
  'extra',
  'pgroupId',
  'marker',
  'points',
  'discountable',
  'comboId',
  'comboName',
  'taxGroup',
  'packing',
  'discountedId',
  'mgroupIds',
  'mgroup',
  'serviceChargeable',
  'periods',
  'type',
  'messageLimit',
  'messageMaxLength',
  'messageOptional',
  'custom',
  'igPos',
  'min',
  'max',
  'weighting',
] as const satisfies readonly (keyof Item)[];

const lineFields = [
  'total',
  'categoryId',
  'category',
  'categoryType',
  'quantity',
  'combo',
  'modifiable',
  'storeId',
  'handling',
  'discount',
  'discountId',
  'discounts',
  'takeout',
  'barcode',
  'message',
  'grandTotal',
  'points',
  'packing',
  'serviceCharge',
  'unlockDiscountConditionType',
  'changes',
] as const satisfies readonly (keyof OrderItem)[];

/** A field that the source lacks keeps its default in the copy. */
function copyFields<T>(from: T, to: T, fields: readonly (keyof T)[]): T {
  for (const field of fields) {
    if (from[field] !== undefined) {
      to[field] = from[field];
    }
  }
  return to;
}

/** The name and its translations, such as `name_zh`. */
function copyNames<T extends object>(from: T, to: T): T {
  const names = Object.keys(from).filter((field) => field.startsWith('name'));
  return copyFields(from, to, names as (keyof T)[]);
}

/** What an order line keeps of its category. */
export function createEmptyCategory(category: Category): Category {
  const copy = copyFields(category, new Category(), categoryFields);
  if (category.groups) {
    copy.groups = category.groups;
  }
  return copy;
}

/** The group without its items. */
export function cloneIG(group: ItemGroup): ItemGroup {
  return copyNames(group, copyFields(group, new ItemGroup(), groupFields));
}

/** A new unit of the item, with a moment of creation of its own. */
export function cloneItem(item: Item, copyModifiers = false): Item {
  const copy = copyNames(item, copyFields(item, new Item(), itemFields));
  copy.mgroups = copyModifiers && item.mgroups ? item.mgroups.map((group) => cloneGroup(group)) : null;
  return copy;
}

/** The copy is flattened when it enters an order. */
export function cloneOrderItem(line: OrderItem, copyModifiers = false): OrderItem {
  const copy = copyFields(line, new OrderItem(), lineFields);
  copy.groups = line.groups.map((group) => cloneGroup(group, copyModifiers));
  return copy;
}

function cloneGroup(group: ItemGroup, copyModifiers = false): ItemGroup {
  const copy = cloneIG(group);
  copy.items = group.items.map((item) => cloneItem(item, copyModifiers));
  return copy;
}

/**
 * Groups that can be pruned and changed while the menu stays whole. Only what an item offers to choose from is copied with it: its
 * texts and pictures stay shared, which counts in a long menu.
 */
export function copyGroups(groups: readonly ItemGroup[], copies = new Map<object, object>()): ItemGroup[] {
  return groups.map((group) =>
    copyOnce(group, copies, (copy) => {
      copy.items = copyItems(group.items, copies);
      copy.parentItems = group.parentItems && copyItems(group.parentItems, copies);
    }),
  );
}

function copyItems(items: readonly Item[] | undefined, copies: Map<object, object>): Item[] {
  return (items ?? []).map((item) =>
    copyOnce(item, copies, (copy) => {
      copy.groups = copyGroups(item.groups ?? [], copies);
      copy.mgroups = item.mgroups && copyGroups(item.mgroups, copies);
      copy.variations = item.variations && copyItems(item.variations, copies);
    }),
  );
}

/** The same record always becomes the same copy, also where it contains itself. */
function copyOnce<T extends object>(record: T, copies: Map<object, object>, finish: (copy: T) => void): T {
  let copy = copies.get(record) as T | undefined;
  if (!copy) {
    copy = Object.assign(Object.create(Object.getPrototypeOf(record) as object), record) as T;
    copies.set(record, copy);
    finish(copy);
  }
  return copy;
}
