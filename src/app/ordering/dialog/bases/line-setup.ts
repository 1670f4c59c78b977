import type { OrderItemBuilder } from '../../../engine/order/order-item-builder';
import { cloneIG, copyGroups } from '../../../model/items/copies';
import { isFilledByAll } from '../../../model/items/group-rules';
import { Item, type ItemGroup } from '../../../model/items/item';
import type { OrderItem } from '../../../model/items/order-item';

/** A copy that can be pruned and written into while the menu stays whole. The group that the item is linked to comes last. */
export function copyMainItem(item: Item): Item {
  const copy = Object.assign(new Item(), item, { note: '' });
  const linked = item.pgroupId && item.pgroup ? [item.pgroup] : [];
  copy.groups = copyGroups([...(item.groups ?? []), ...linked]);
  copy.groupIds = [...(item.groupIds ?? []), ...linked.map(({ id }) => id)];
  copy.mgroups = item.mgroups && copyGroups(item.mgroups);
  return copy;
}

/** A group that only names the most weight may stay empty. */
export function defaultLeastWeights(groups: readonly ItemGroup[]): void {
  for (const group of groups) if (group.maxItemWeighting) group.minItemWeighting ??= 0;
}

/**
 * The builder of an edited line has read the menu for itself. This makes it judge by the dialog's groups; those that the guest isn't
 * offered keep their positions, and ask for nothing.
 */
export function adoptGroups(builder: OrderItemBuilder, groups: readonly ItemGroup[]): void {
  const waived = (group: ItemGroup) => Object.assign(cloneIG(group), { min: 0, minItemWeighting: 0 });
  builder.originGroups = builder.originGroups.map((origin, position) =>
    position === 0 ? origin : (groups.find(({ id }) => id === origin.id) ?? waived(origin)),
  );
}

export function markNoNeed(builder: OrderItemBuilder, group: ItemGroup): void {
  builder.noNeedConfirmButtonFlag = true;
  if (group.id) builder.noNeedConfirm[group.id] = true;
  const position = builder.getItemGroupIndex_hasSelected(group);
  if (position >= 0) builder.clearItems(position);
}

export function groupsWithoutChoice(line: OrderItem, groups: readonly ItemGroup[]): ItemGroup[] {
  const chosen = new Set(line.groups.slice(1).map(({ id }) => id));
  return groups.filter(({ id }) => !chosen.has(id));
}

/** Whether there is only one way to fill the group. */
export function leavesNoChoice(group: ItemGroup): boolean {
  const { optional, min, max, repeat, items } = group;
  return !optional && min === max && (isFilledByAll(group) || items.length === (repeat ? 1 : min));
}

/** What a group without a choice holds. */
export function onlyContent(group: ItemGroup): Item[] {
  const unitsOf = ({ max = 1 }: Item) => (isFilledByAll(group) ? max : group.repeat ? group.min : 1);
  return group.items.flatMap((item) => Array.from({ length: unitsOf(item) }, () => item));
}
