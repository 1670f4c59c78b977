import type { ItemGroup } from './item';

/**
 * Whether the guest has chosen enough of a group.
 * @param noneWanted the guest has said that nothing of this group is wanted
 */
export function isCountComplete(group: ItemGroup, chosen: number, noneWanted = false): boolean {
  return isComplete(group, chosen, group.min, group.max, noneWanted);
}

/** The menu allowed more when it was chosen. What comes with the dish doesn't count. */
export function isOverfull({ max }: ItemGroup, chosen: ItemGroup | null | undefined): boolean {
  const added = (chosen?.items ?? []).map(({ quantity, baseQty }) => Math.max(quantity - (baseQty || 0), 0));
  return max > 0 && added.reduce((sum, units) => sum + units, 0) > max;
}

/** `isCountComplete` for menus that limit the weight of the choices instead of their number. */
export function isWeightComplete(group: ItemGroup, weight: number, noneWanted = false): boolean {
  return (
    !group.maxItemWeighting ||
    (weight <= group.maxItemWeighting &&
      isComplete(group, weight, group.minItemWeighting, group.maxItemWeighting, noneWanted))
  );
}

function isComplete(
  group: ItemGroup,
  chosen: number,
  least: number | undefined,
  most: number | undefined,
  noneWanted: boolean,
): boolean {
  const isRequired = (least ?? 0) > 0;
  return (
    (least !== undefined && least <= chosen) ||
    chosen === most ||
    (group.optional && ((group.skippable && !isRequired) || noneWanted))
  );
}

/** As many of each item as its own `max` allows make up the group. */
export function isFilledByAll({ max, items }: ItemGroup): boolean {
  return items.reduce((sum, item) => sum + (item.max ?? NaN), 0) === max;
}
