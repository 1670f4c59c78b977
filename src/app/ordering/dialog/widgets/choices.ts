import { hasRoom, isItemMaxReached } from '../../../engine/cart/set-choices';
import type { OrderItemBuilder } from '../../../engine/order/order-item-builder';
import type { Item, ItemGroup } from '../../../model/items/item';

/** How one item of a set's group stands in the line that is being built. */
export interface Choice {
  item: Item;
  quantity: number;
  isItemSelected: boolean;
  /** The group has no room for it. Only a look: the tap still counts. */
  isItemCanNotBeSelected: boolean;
  isMaxItemReached: boolean;
  /** A tap would add a unit. */
  hasRoom: boolean;
  /** How many items one of it counts as, where that is worth saying. */
  countsAs?: number;
}

/** Each item once, a variation right after its parent. */
export function listItems({ items }: ItemGroup): Item[] {
  const variations = new Set(items.flatMap((item) => item.variations ?? []).map(({ id }) => id));
  return items.filter(({ id }) => !variations.has(id)).flatMap((item) => [item, ...(item.variations ?? [])]);
}

export function readChoices(builder: OrderItemBuilder, group: ItemGroup, countsWeight: boolean): Choice[] {
  const position = builder.getItemGroupIndex_hasSelected(group);
  const kinds = new Set(builder.findItems(position).map(({ id }) => id)).size;
  const limit = group.choiceLimit || group.max;
  const isFull = kinds === group.choiceLimit || builder.getItemGroupItemsQuantity(group) === limit;

  return listItems(group).map((item) => {
    const quantity = builder.getQuantityInGroup(position, item.id);
    const isMaxItemReached = isItemMaxReached(builder, item, group, countsWeight);
    const choice = { item, quantity, hasRoom: hasRoom(builder, item, group, countsWeight) };
    if (!countsWeight)
      return {
        ...choice,
        isItemSelected: quantity > 0,
        isItemCanNotBeSelected: group.repeat && !quantity && isFull,
        isMaxItemReached,
      };
    const weight = builder.getTotalItemWeightInItemGroup(position, item.id);
    const isTooHeavy = !builder.isWeightValidForNextAdd(group, item, 1);
    return {
      ...choice,
      isItemSelected: (item.weighting ? weight : quantity) > 0,
      isItemCanNotBeSelected: !!item.weighting && !weight && isTooHeavy,
      isMaxItemReached: isMaxItemReached || (weight > 0 && isTooHeavy),
      countsAs: (item.weighting ?? 0) > 1 ? item.weighting : undefined,
    };
  });
}
