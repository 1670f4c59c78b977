import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { DirectoryContext } from '../../../core/context/directory-context';
import { MenuManager } from '../../../engine/menu/menu-manager';
import type { Category } from '../../../model/items/category';
import type { Item, ItemGroup } from '../../../model/items/item';
import { CheckoutState } from '../state/checkout-state';

export interface RecommendedPick {
  category: Category;
  itemgroup: ItemGroup;
  item: Item;
  isRecommend: boolean;
}

/** What the store suggests beside the order. */
@Injectable()
export class Recommendations {
  upSellItemCategory?: Category;
  upSellItemGroup?: ItemGroup;
  upSellItems: Item[] = [];
  readonly selected = new Subject<RecommendedPick>();

  private readonly state = inject(CheckoutState);
  private readonly menuManager = inject(MenuManager);
  private readonly directoryContext = inject(DirectoryContext);

  get hasRecommendation(): boolean {
    return this.upSellItems.length > 0;
  }

  setupSelling(): void {
    const { orderStore: store, mode } = this.state;
    const category = store?.menu?.recommendation;
    if (!store || !category) return;
    const group = category.groups?.[0];
    const time = this.directoryContext.getUnixTime();
    this.upSellItemCategory = category;
    this.upSellItemGroup = group;
    this.upSellItems = (group?.items ?? []).filter((item) =>
      this.menuManager.isAvailableItem(store, category, group, item, false, time, mode),
    );
  }

  itemClicked(category: Category, itemgroup: ItemGroup, item: Item, isRecommend = false): void {
    this.selected.next({ category, itemgroup, item, isRecommend });
  }
}
