import type { Json } from '../data';
import type { Category } from './category';
import type { Item, ItemGroup } from './item';
import type { OrderItem } from './order-item';

/**
 * The lines of an order as they are posted and stored. With `onlyPositiveQty` the units that a set already
 * includes are taken off, and items without any other unit are left out.
 */
export function toOrderItemData(line: OrderItem, onlyPositiveQty = false): Json {
  return {
    total: line.total,
    groups: (line.groups ?? []).map((group) => toItemGroupData(group, onlyPositiveQty)),
    quantity: line.quantity,
    category: toCategoryData(line.category),
    categoryId: line.categoryId,
    categoryType: line.categoryType,
    discountId: line.discountId,
    combo: line.combo,
    ...(line.category && { cgroupId: line.category.cgroupId, departmentId: line.category.departmentId }),
    handling: line.handling,
    recommended: line.recommended,
    serviceCharge: line.serviceCharge,
    points: line.points,
    note: line.note,
    weighting: line.weighting,
  };
}

export function toCategoryData(category: Category | null | undefined): Json {
  return category ? { id: category.id, name: category.name, type: category.type } : {};
}

export function toItemGroupData(group: ItemGroup, onlyPositiveQty = false): Json {
  return {
    id: group.id,
    items: toItemsData(group.items ?? [], onlyPositiveQty),
    name: group.name,
    pagerMode: group.pagerMode,
  };
}

export function toItemsData(items: Item[], onlyPositiveQty = false): Json[] {
  const list = items.map((item) => toItemData(item, onlyPositiveQty));
  return onlyPositiveQty ? list.filter((item) => (item['quantity'] as number) > 0) : list;
}

export function toItemData(item: Item, onlyPositiveQty = false): Json {
  const included = onlyPositiveQty && item.quantity > 0 ? item.baseQty || 0 : 0;
  const names = Object.entries(item).filter(([key]) => key.includes('name_'));
  return {
    id: item.id,
    quantity: item.quantity - included,
    inventory: item.inventory,
    name: item.name,
    price: item.price,
    price0: item.price0,
    price1: item.price1,
    price2: item.price2,
    modifiable: item.modifiable,
    modifier: item.modifier,
    ...(item.points >= 0 && { points: item.points, usedPoints: item.points }),
    title: item.title,
    discounted: item.discounted,
    mgroups: item.mgroups?.map((group) => toItemGroupData(group, onlyPositiveQty)) ?? null,
    combo: item.combo,
    comboId: item.comboId,
    comboName: item.comboName,
    taxGroup: item.taxGroup,
    discountedId: item.discountedId,
    barcode: item.barcode,
    custom: item.custom,
    addtime: item.addTime,
    type: item.type,
    baseQty: item.baseQty,
    absentId: item.absentId,
    images: item.images,
    weighting: item.weighting,
    ...Object.fromEntries(names),
  };
}
