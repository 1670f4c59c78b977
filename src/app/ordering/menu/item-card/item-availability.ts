import { Injectable, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { ItemOffer } from '../../../engine/cart/item-offer';
import { MenuManager } from '../../../engine/menu/menu-manager';
import { MenuService } from '../../../engine/menu/menu.service';
import { OrderManager } from '../../../engine/order/order-manager';
import type { Category } from '../../../model/items/category';
import type { Item } from '../../../model/items/item';

type Maybe<T> = T | null | undefined;

/** Whether nothing of an item can be had: not the item itself and none of its variations. */
@Injectable({ providedIn: 'root' })
export class ItemAvailability {
  private readonly orderContext = inject(OrderContext);
  private readonly orderManager = inject(OrderManager);
  private readonly cartService = inject(ItemOffer);
  private readonly menuManager = inject(MenuManager);
  private readonly menuService = inject(MenuService);

  isAllSoldout(item: Maybe<Item>, category: Maybe<Category>): boolean {
    return this.isNoneLeft(item, category, 'isSoldout', 'isAvailableCombo');
  }

  /** Choices that are being prepared count as missing. */
  isAllPreparing(item: Maybe<Item>, category: Maybe<Category>): boolean {
    return this.isNoneLeft(item, category, 'isPreparing', 'isAvailableComboCheckPrep');
  }

  private isNoneLeft(
    item: Maybe<Item>,
    category: Maybe<Category>,
    isMissing: 'isSoldout' | 'isPreparing',
    isAvailable: 'isAvailableCombo' | 'isAvailableComboCheckPrep',
  ): boolean {
    const { store } = this.orderContext;
    if (!item) return false;
    const time = this.menuService.getUserSelectTime_number();
    const { mode } = this.orderManager;
    const takeout = this.orderManager.isTakeout();
    return [item, ...(item.variations ?? [])].every(
      (one) =>
        this.cartService[isMissing](one) ||
        (!!store && !!category && !this.menuManager[isAvailable](store, category, one, takeout, time, mode)),
    );
  }
}
