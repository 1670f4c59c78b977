import type { Item, ItemGroup } from '../../model/items/item';
import type { OrderItemBuilder } from '../order/order-item-builder';

/** Menu items by id, for the set that a guest puts together. */
export type ItemMap = Record<string, Item | undefined>;

export function unitsOf(builder: OrderItemBuilder, item: Item, group: ItemGroup): number {
  return builder.getQuantityInGroup(builder.getItemGroupIndex_hasSelected(group), item.id);
}

/**
 * A tap on a choice inside a group. Answers whether a unit was added.
 *
 * Groups that repeat take the same item again and again; in all others a second tap takes the item out, and in a group of one a new
 * choice replaces the old. Menus that limit weights have no limits of number.
 */
export function tapChoice(
  builder: OrderItemBuilder,
  item: Item,
  group: ItemGroup,
  countsWeight: boolean,
): boolean {
  const chosen = builder.getItemGroupItemsQuantity(group);
  const position = positionOf(builder, group);
  const isChosen = unitsOf(builder, item, group) > 0;
  let adds = !isChosen;

  if (group.repeat) {
    if (!countsWeight && !(group.max > chosen)) {
      return false;
    }
    adds = true;
  } else if (isChosen) {
    builder.minusItem(group, item, position);
  } else if (!countsWeight && group.max === 1) {
    builder.clearItems(position);
  } else if (!countsWeight && group.max > 1) {
    adds = chosen < group.max;
  }

  if (adds) {
    builder.plusItem(group, item, position);
  }
  builder.build();
  return adds;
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
        (offered) => !(offered.min > 0) || countModifiers(item, offered) >= offered.min,
      ),
    )
  );
}

/** An included modifier that the guest has left alone is not listed on the item, and counts all the same. */
function countModifiers(item: Item, offered: ItemGroup): number {
  const units = new Map<number, number>();
  // `items` may be cut down to what is available now; the modifier dialogs count the whole group.
  for (const { id, baseQty } of [...offered.items, ...(offered.parentItems ?? [])])
    units.set(id, baseQty || 0);
  for (const { id, quantity } of item.mgroups?.find((chosen) => chosen.id === offered.id)?.items ?? [])
    units.set(id, quantity);
  return [...units.values()].reduce((sum, quantity) => sum + quantity, 0);
}
