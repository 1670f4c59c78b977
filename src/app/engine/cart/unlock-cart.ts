import { inject, Injector, runInInjectionContext } from '@angular/core';
import { OrderContext } from '../../core/context/order-context';
import { Owners } from '../../core/events/owners';
import { SubscribeService } from '../../core/events/subscribe.service';
import { deepCopy } from '../../model/deep-copy';
import type { Discount } from '../../model/discounts/discount';
import type { Category } from '../../model/items/category';
import type { Item, ItemGroup } from '../../model/items/item';
import type { OrderItem } from '../../model/items/order-item';
import { unlockLineKey } from '../../model/order/unlock-rules';
import type { Store } from '../../model/store/store';
import { OrderManager } from '../order/order-manager';

/** One category, or one item, that a discount lets the guest add. */
export interface UnlockEntry {
  store: Store;
  category: Category;
  min: number;
  max: number;
  unlockDiscount: Discount;
  /** The member's offer that carries the discount. */
  offerId: number | string | null;
  item?: Item;
  itemGroup?: ItemGroup;
  /** The item needs no choices. */
  canAddDirectly?: boolean;
  /** The item has been taken in the dialog. */
  fulfilled?: boolean;
}

/** A line of its own; only the menu's category stays shared. */
export function copyLine(line: OrderItem): OrderItem {
  return deepCopy(line, new Map(line.category && [[line.category, line.category]]));
}

/** The second order, in which a guest collects unlocked items before they move into the real one. */
export class UnlockCart {
  private readonly injector = inject(Injector);
  private readonly orderContext = inject(OrderContext);
  private readonly orderManager = inject(OrderManager);

  /** Starts with what the guest has already taken for the same discounts. */
  create(unlocks: readonly UnlockEntry[]): OrderManager {
    // Its changes are no news of the guest's order: the checkout would calculate again, and offer what was just declined.
    const providers = [
      { provide: SubscribeService, useValue: { next: () => undefined } },
      // It ends with the dialog.
      { provide: Owners, deps: [] },
    ];
    const silent = Injector.create({ providers, parent: this.injector });
    const unlockManager = runInInjectionContext(silent, () => new OrderManager());
    const keys = new Set(unlocks.map((unlock) => unlockLineKey(unlock.unlockDiscount.id, unlock.offerId)));
    const mode = this.orderContext.mode ?? '';
    const order = this.orderManager.order;

    if (this.orderManager.multi && this.orderContext.court) {
      for (const { store } of unlocks) {
        unlockManager.createSwitchCourtOrder(this.orderContext.court, store, mode, {});
      }
      for (const sub of order?.subs ?? []) {
        if (sub.storeId && unlockManager.findOm(sub.storeId)) {
          unlockManager.switchManager(sub.storeId);
          this.copyLines(sub.orderitems, keys, unlockManager);
        }
      }
    } else if (this.orderContext.store) {
      unlockManager.createOrder(this.orderContext.store, mode, {});
      this.copyLines(order?.orderitems ?? [], keys, unlockManager);
    }
    return unlockManager;
  }

  /** Adds the entry's item unit by unit, so that the first one makes the line and the others raise it. */
  addDirectly(unlockManager: OrderManager, { store, category, itemGroup, item, max }: UnlockEntry): void {
    if (!itemGroup || !item) {
      return;
    }
    unlockManager.switchManager(store.id);
    for (let unit = 0; unit < max; unit++) {
      unlockManager.addSingleItem(category, itemGroup, item);
    }
  }

  private copyLines(lines: readonly OrderItem[], keys: ReadonlySet<string>, to: OrderManager): void {
    for (const line of lines) {
      if (line.discountId && keys.has(`${line.discountId}`)) {
        // Here all lines belong to these discounts. They get its key again when they move into the order.
        to.addOrderItem(copyLine(line), line.recommended);
      }
    }
  }
}
