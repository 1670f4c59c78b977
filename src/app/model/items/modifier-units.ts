import type { Item, ItemGroup } from './item';

/**
 * How many units of a modifier come with a dish: as many as are noted for it, or else as many as are included. What was chosen in a
 * group of one takes the place of what is included there.
 * @param chosen the same group as the dish records it
 */
export function unitsOfModifier(group: ItemGroup, modifier: Item, chosen: ItemGroup | undefined): number {
  const noted = chosen?.items.find(({ id }) => id === modifier.id);
  if (noted) return noted.quantity;
  const isReplaced = group.max === 1 && chosen?.items.some(({ quantity }) => quantity > 0);
  return isReplaced ? 0 : modifier.baseQty || 0;
}

/** Counts the whole group: `items` may be cut down to what is available now. */
export function unitsInGroup(group: ItemGroup, chosen: ItemGroup | undefined): number {
  const modifiers = new Map([...group.items, ...(group.parentItems ?? [])].map((each) => [each.id, each]));
  return [...modifiers.values()].reduce((sum, each) => sum + unitsOfModifier(group, each, chosen), 0);
}

/** The choice of the group that stands for none of the modifier, such as "No onion". */
export function partnerOf(modifier: Item, modifiers: readonly Item[]): Item | undefined {
  return (
    modifiers.find(({ id }) => id === modifier.absentId) ??
    modifiers.find(({ absentId }) => absentId === modifier.id)
  );
}
