import type { Item, ItemGroup } from '../../model/items/item';
import { unitsInGroup } from '../../model/items/modifier-units';
import type { OrderItemBuilder } from '../order/order-item-builder';

/** A choice inside a group, and whether the menu limits weights in place of numbers. */
type Tap = [builder: OrderItemBuilder, item: Item, group: ItemGroup, countsWeight: boolean];

/** Menu items by id, for the set that a guest puts together. */
export type ItemMap = Record<string, Item | undefined>;

export function unitsOf(builder: OrderItemBuilder, item: Item, group: ItemGroup): number {
  return builder.getQuantityInGroup(builder.getItemGroupIndex_hasSelected(group), item.id);
}

/** Whether there is as much of the item as its own `max` allows. Where weights count, that is a weight. */
export function isItemMaxReached(...[builder, item, group, countsWeight]: Tap): boolean {
  const position = builder.getItemGroupIndex_hasSelected(group);
  const chosen = countsWeight
    ? builder.getTotalItemWeightInItemGroup(position, item.id)
    : builder.getQuantityInGroup(position, item.id);
  return !!item.max && chosen >= item.max;
}

/**
 * A tap on a choice inside a group. Answers whether a unit was added.
 *
 * Groups that repeat take the same item again and again, up to its own `max`; in all others a second tap takes the item out, and in a
 * group of one a new choice replaces the old. Menus that limit weights have no limits of number.
 */
export function tapChoice(...[builder, item, group, countsWeight]: Tap): boolean {
  const position = positionOf(builder, group);
  const takesOut = !group.repeat && unitsOf(builder, item, group) > 0;
  if (takesOut) {
    builder.minusItem(group, item, position);
  } else if (!hasRoom(builder, item, group, countsWeight)) {
    return false;
  } else {
    if (!group.repeat && !countsWeight && group.max === 1) {
      builder.clearItems(position);
    }
    builder.plusItem(group, item, position);
  }
  builder.build();
  return !takesOut;
}

/** Whether a tap would add a unit. */
export function hasRoom(...[builder, item, group, countsWeight]: Tap): boolean {
  if (isItemMaxReached(builder, item, group, countsWeight)) {
    return false;
  }
  if (countsWeight) {
    return builder.isWeightValidForNextAdd(group, item, 1);
  }
  const isSwapped = !group.repeat && !(group.max > 1);
  return isSwapped || group.max > builder.getItemGroupItemsQuantity(group);
}

function positionOf(builder: OrderItemBuilder, group: ItemGroup): number {
  const places = [
    builder.getItemGroupIndex_hasSelected(group),
    builder.getItemGroupIndex_allGroups(group),
    builder.groups.length,
  ];
  return places.find((place) => place >= 0) ?? 0;
}

/** Whether the chosen items can take modifiers, or with `requiredOnly` need some. */
export function hasModifier(items: readonly Item[], itemMap: ItemMap, requiredOnly = false): boolean {
  const groups = items.flatMap(({ id }) => itemMap[id]?.mgroups ?? []);
  return (
    groups.some((group) => group.items.some(({ name }) => !!name)) &&
    (!requiredOnly || groups.some(({ min }) => min > 0))
  );
}

/** Whether every chosen item of the group has the modifiers that it needs. */
export function hasRequiredModifiers(builder: OrderItemBuilder, group: ItemGroup, itemMap: ItemMap): boolean {
  const items = builder.groups.filter((chosen) => chosen?.id === group.id).pop()?.items ?? [];
  return (
    !hasModifier(items, itemMap, true) ||
    items.every((item) =>
      (itemMap[item.id]?.mgroups ?? []).every(
        (offered) => !(offered.min > 0) || unitsInGroup(offered, chosenIn(item, offered)) >= offered.min,
      ),
    )
  );
}

function chosenIn(item: Item, offered: ItemGroup): ItemGroup | undefined {
  return item.mgroups?.find(({ id }) => id === offered.id);
}
