import type { Category } from '../../model/items/category';
import { isFilledByAll } from '../../model/items/group-rules';
import type { Item, ItemGroup } from '../../model/items/item';
import type { InventoryManager } from './inventory-manager';

type ItemTest = (group: ItemGroup, item: Item) => boolean;

/** Whether the groups of a set, or the modifiers of an item, still offer enough to choose from. */
export class ComboAvailability {
  /** Verdicts by category and item id; they hold until the stock or the categories change. */
  verdicts: Record<string, boolean> = {};

  constructor(
    private readonly inventoryManager: InventoryManager,
    /** Items that are being prepared count as missing. */
    private readonly withoutPreparing: boolean,
    /** Whether a set's groups without a choice are filled for the guest. */
    private readonly fillsGroups: () => boolean,
  ) {}

  isAvailableCombo(category: Category, item: Item, isAvailable: ItemTest): boolean {
    return (this.verdicts[`${category.id}-${item.id}`] ??= this.groupsOf(category, item).every((group) =>
      this.isAvailableGroup(group, isAvailable),
    ));
  }

  isAvailableGroup(group: ItemGroup, isAvailable: ItemTest): boolean {
    const min = group.min ?? 0;
    if (min <= 0) {
      return true;
    }
    const needed = group.repeat ? 1 : min;
    // By taps the guest would get each item only once.
    const isFilled = !group.optional && min === group.max && isFilledByAll(group) && this.fillsGroups();
    let count = 0;
    for (const item of group.items ?? []) {
      if (
        !this.inventoryManager.isSoldout(item) &&
        !(this.withoutPreparing && this.inventoryManager.isPreparing(item)) &&
        isAvailable(group, item) &&
        (item.mgroups ?? []).every((modifiers) => this.isAvailableGroup(modifiers, isAvailable)) &&
        (count += isFilled ? item.max! : 1) >= needed
      ) {
        return true;
      }
    }
    return false;
  }

  /** An item with choices of its own doesn't need those of the category. */
  private groupsOf(category: Category, item: Item): ItemGroup[] {
    const own = item.groups ?? [];
    return own.some((group) => !group.modifier) ? own : [...(category.groups ?? []), ...own];
  }
}
