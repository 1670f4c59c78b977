import { Injectable, inject } from '@angular/core';
import { CartService } from '../../../engine/cart/cart.service';
import { MenuManager } from '../../../engine/menu/menu-manager';
import { OrderManager } from '../../../engine/order/order-manager';
import type { Category } from '../../../model/items/category';
import type { Item } from '../../../model/items/item';

/** Whether a variation can be had at the time of the order. The services that it asks keep their answers. */
@Injectable({ providedIn: 'root' })
export class VariationAvailability {
  private readonly cartService = inject(CartService);
  private readonly menuManager = inject(MenuManager);
  private readonly orderManager = inject(OrderManager);

  isSoldOut(category: Category, item: Item): boolean {
    return this.cartService.isSoldout(item) || !this.isAvailableCombo(category, item);
  }

  /** False for a set of which a required group has nothing left. */
  isAvailableCombo(category: Category, item: Item): boolean {
    const { store, mode } = this.orderManager;
    if (!store) return true;
    return this.menuManager.isAvailableCombo(
      store,
      category,
      item,
      this.orderManager.isTakeout(),
      this.menuManager.getTime(),
      mode,
    );
  }
}
