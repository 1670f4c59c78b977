import { OrderItem } from '../../model/items/order-item';
import { isPackageLine, isPackedOrder } from '../../model/order/charges';
import type { Menu } from '../../model/store/store';
import { findDearer } from './line-changes';
import { readSavedLine, rebuildLine } from './order-rebuild';
import type { StoreOrderManager } from './store-order-manager';

interface RestoreOptions {
  /** Without one the lines that can do without it stay as they were. */
  menu: Menu | null | undefined;
  skipUnlockLines: boolean;
  /** By position: what a line was before. It stays that record, because rows and open dialogs hold it. */
  records?: OrderItem[];
  /** Only staff can have changed it. Another store or mode has prices of its own. */
  isSameMenu?: boolean;
}

/** What has become of the lines of a stored order. */
export interface Restored {
  /** What today's menu no longer has. */
  lostDishes: string[];
  /** Of these the member's points cover fewer units than before, or none. */
  unpaidDishes: string[];
  /** Lines with `changes` that the guest hasn't heard of. */
  changed: OrderItem[];
}

/** Holds the lines of a stored order against today's menu and puts them into the manager's order, which is yet to be added up. */
export function restoreLines(
  manager: StoreOrderManager,
  savedLines: object[],
  options: RestoreOptions,
): Restored {
  const restored: Restored = { lostDishes: [], unpaidDishes: [], changed: [] };
  for (const [position, savedLine] of savedLines.entries()) {
    // One line that no longer fits must not cost the guest the others.
    try {
      restoreLine(manager, readSavedLine(savedLine, manager.store.id), position, options, restored);
    } catch (error) {
      console.warn('A stored order line is left out', error);
    }
  }
  return restored;
}

function restoreLine(
  manager: StoreOrderManager,
  saved: OrderItem,
  position: number,
  { menu, skipUnlockLines, records, isSameMenu }: RestoreOptions,
  restored: Restored,
): void {
  const isWanted = menu ? !isLeftOut(saved, menu, skipUnlockLines) : isKeptWithoutMenu(manager, saved);
  if (!isWanted) return;
  const rebuilt = menu ? rebuildLine(manager.store, menu, saved, manager.menuView) : saved;
  const noteIn = (dishes: string[], each: OrderItem) => {
    const dish = OrderItem.getMainItem(each)?.lookup('name');
    if (dish) dishes.push(dish);
  };
  if (!rebuilt) return noteIn(restored.lostDishes, saved);
  const cost = menu && isSameMenu && !rebuilt.points && findDearer(rebuilt, saved, menu);
  if (cost) rebuilt.changes = { ...rebuilt.changes, cost };
  const record = records?.[position];
  const line = record ? takeOver(record, rebuilt) : rebuilt;
  const { quantity } = line;
  if (line.points > 0) {
    // What the lines before it have cost.
    manager.calcDiscountGrandTotal();
    line.quantity = Math.min(quantity, Math.max(Math.floor(manager.getPointsLeft() / line.points), 0));
  }
  if (line.quantity) manager.putLine(line, !!saved.recommended, saved.discountId);
  if (line.quantity !== quantity) noteIn(restored.unpaidDishes, line);
  if (line.changes && JSON.stringify(line.changes) !== JSON.stringify(saved.changes))
    restored.changed.push(line);
}

/** The menu doesn't know what has earned the line. */
function takeOver(record: OrderItem, rebuilt: OrderItem): OrderItem {
  const { categoryType, unlockDiscountConditionType } = record;
  return Object.assign(record, rebuilt, { categoryType, unlockDiscountConditionType });
}

/** The calculation adds the packages by itself. */
function isLeftOut(saved: OrderItem, menu: Menu, skipUnlockLines: boolean): boolean {
  const isUnlocked =
    menu.cmap?.[saved.categoryId ?? '']?.type === 'unlock' || OrderItem.isUnlockOrderItem(saved);
  return isUnlocked && (skipUnlockLines || isPackageLine(saved));
}

/** Only the menu tells how many packages a stall's dishes need: until it comes, the saved ones count. */
function isKeptWithoutMenu({ order, store }: StoreOrderManager, saved: OrderItem): boolean {
  return isPackageLine(saved) ? !store.menu && isPackedOrder(order!) : !OrderItem.isUnlockOrderItem(saved);
}
