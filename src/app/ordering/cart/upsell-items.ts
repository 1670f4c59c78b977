import { inject } from '@angular/core';
import { DirectoryContext } from '../../core/context/directory-context';
import { ItemOffer } from '../../engine/cart/item-offer';
import { MenuManager } from '../../engine/menu/menu-manager';
import { OrderManager } from '../../engine/order/order-manager';
import type { Category } from '../../model/items/category';
import type { Item, ItemGroup } from '../../model/items/item';

export interface Suggestions {
  items: Item[];
  category: Category;
  itemGroup: ItemGroup;
}

/** What the store suggests beside the order. */
export class UpsellItems {
  private readonly orderManager = inject(OrderManager);
  private readonly itemOffer = inject(ItemOffer);
  private readonly menuManager = inject(MenuManager);
  private readonly directoryContext = inject(DirectoryContext);

  /** Unless told otherwise, those that can be had and are not in the cart yet; null when there is none. */
  find(isWanted = (item: Item) => this.isMissing(item)): Suggestions | null {
    const { store, mode } = this.orderManager;
    const category = store?.menu?.recommendation;
    const itemGroup = category?.groups?.[0];
    if (!store || !category || !itemGroup) return null;
    const time = this.directoryContext.getUnixTime();
    const items = itemGroup.items.filter(
      (item) =>
        isWanted(item) &&
        this.menuManager.isAvailableItem(store, category, itemGroup, item, false, time, mode),
    );
    return items.length ? { items, category, itemGroup } : null;
  }

  private isMissing(item: Item): boolean {
    const category = this.orderManager.store?.menu?.recommendation;
    return !this.itemOffer.findShortage(item, category) && !this.orderManager.isItemExistInCart(item);
  }
}
