import { OrderItem } from '../../model/items/order-item';
import { isPackageLine, isPackedOrder } from '../../model/order/charges';
import type { Menu } from '../../model/store/store';
import { readSavedLine, rebuildLine } from './order-rebuild';
import type { StoreOrderManager } from './store-order-manager';

interface RestoreOptions {
  /** The stored lines take the place of those in the order. */
  replace: boolean;
  skipUnlockLines: boolean;
  /** By position: what a line was before. It stays that record, because rows and open dialogs hold it. */
  records?: OrderItem[];
}

interface Restored {
  /** The points have covered all units. */
  isCovered: boolean;
  /** What today's menu no longer has. */
  lostDishes: string[];
}

/** Builds the lines of a stored order anew from today's menu and adds them to the manager's order. */
export function restoreLines(
  manager: StoreOrderManager,
  savedLines: object[],
  options: RestoreOptions,
): Restored {
  const restored: Restored = { isCovered: true, lostDishes: [] };
  for (const [position, savedLine] of savedLines.entries()) {
    let line: OrderItem | undefined;
    // One line that no longer fits must not cost the guest the others.
    try {
      line = readSavedLine(savedLine, manager.store.id);
      if (!restoreLine(manager, line, options, options.records?.[position])) restored.isCovered = false;
    } catch (error) {
      console.warn('A stored order line is left out', error);
      const dish = line && OrderItem.getMainItem(line)?.lookup('name');
      if (dish) restored.lostDishes.push(dish);
    }
  }
  return restored;
}

/** False when the points don't cover all of the line. */
function restoreLine(
  manager: StoreOrderManager,
  saved: OrderItem,
  options: RestoreOptions,
  record?: OrderItem,
): boolean {
  const { store } = manager;
  const isWanted = store.menu
    ? !isLeftOut(saved, store.menu, options)
    : options.replace && isKeptWithoutMenu(manager, saved);
  if (!isWanted) return true;
  const rebuilt = store.menu ? rebuildLine(store, store.menu, saved) : saved;
  const line = record ? takeOver(record, rebuilt) : rebuilt;
  const { quantity } = line;
  if (line.points > 0)
    line.quantity = Math.min(quantity, Math.max(Math.floor(manager.getPointsLeft() / line.points), 0));
  if (line.quantity) manager.addOrderItem(line, !!saved.recommended, saved.discountId);
  return line.quantity === quantity;
}

/** The menu doesn't know what has earned the line. */
function takeOver(record: OrderItem, rebuilt: OrderItem): OrderItem {
  const { categoryType, unlockDiscountConditionType } = record;
  return Object.assign(record, rebuilt, { categoryType, unlockDiscountConditionType });
}

/** The calculation adds the packages by itself. */
function isLeftOut(saved: OrderItem, menu: Menu, { skipUnlockLines }: RestoreOptions): boolean {
  const isUnlocked =
    menu.cmap?.[saved.categoryId ?? '']?.type === 'unlock' || OrderItem.isUnlockOrderItem(saved);
  return isUnlocked && (skipUnlockLines || isPackageLine(saved));
}

/** Only the menu tells how many packages a stall's dishes need: until it comes, the saved ones count. */
function isKeptWithoutMenu({ order }: StoreOrderManager, saved: OrderItem): boolean {
  return isPackageLine(saved) ? isPackedOrder(order!) : !OrderItem.isUnlockOrderItem(saved);
}
