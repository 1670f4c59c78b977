import { type Item, ItemGroup } from '../../model/items/item';
import { unitsInGroup } from '../../model/items/modifier-units';
import type { Menu } from '../../model/store/store';

/**
 * The chosen modifiers that the menu still has for the item. Null when without the others a required group is short: then the guest
 * can't have the dish as it was.
 */
export function offeredModifiers(
  menu: Menu | null | undefined,
  item: Item,
  chosen: readonly ItemGroup[],
): ItemGroup[] | null {
  const kept: ItemGroup[] = [];
  for (const group of chosen) {
    const offered = item.mgroupIds.includes(group.id) ? menu?.gmap?.[group.id] : undefined;
    const items = group.items.filter(({ id }) =>
      offered?.items.some((modifier) => modifier.id === id && modifier.published),
    );
    const rest = Object.assign(group.clone(ItemGroup), { items });
    if (offered && items.length < group.items.length && unitsInGroup(offered, rest) < offered.min)
      return null;
    if (offered) kept.push(rest);
  }
  return kept;
}
