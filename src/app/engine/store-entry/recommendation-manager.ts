import { inject, Injectable } from '@angular/core';
import { TimeService } from '../../core/config/time.service';
import { Category } from '../../model/items/category';
import type { Item, ItemGroup } from '../../model/items/item';
import type { Member } from '../../model/member/member';
import {
  calculateScore,
  compareRecommendation,
  compileLikes,
  shouldFeatured,
  sortCategoriesByScore,
  sortItemsByScore,
  TasteProfile,
} from '../../model/store/recommendation-score';
import { Brand, Menu, Store } from '../../model/store/store';
import type { Recommendation } from '../../model/store/store-records';
import { InventoryManager } from '../menu/inventory-manager';
import { MenuManager } from '../menu/menu-manager';
import { OrderManager } from '../order/order-manager';

/** Orders menus for a guest's taste and picks the items to recommend. */
@Injectable({ providedIn: 'root' })
export class RecommendationManager {
  private readonly menuManager = inject(MenuManager);
  private readonly inventoryManager = inject(InventoryManager);
  private readonly orderManager = inject(OrderManager);
  private readonly timeService = inject(TimeService);

  shouldRecommend(brand: Brand | null | undefined, _store?: Store | null, _menu?: Menu | null): boolean {
    return Brand.hasFeature(brand, 'recommend');
  }

  sortCategories(
    categories: readonly Category[],
    member?: Member | null,
    profile?: TasteProfile | null,
    top = 5,
  ): { cats: Category[]; topItems: Item[] } {
    return sortCategoriesByScore(categories, member, profile, top);
  }

  sortItems(items: readonly Item[], member?: Member | null, profile?: TasteProfile | null): Item[] {
    return sortItemsByScore(items, member, profile);
  }

  calculateScore(...taste: Parameters<typeof calculateScore>): Recommendation {
    return calculateScore(...taste);
  }

  compareRecommendation(a: Recommendation, b: Recommendation): number {
    return compareRecommendation(a, b);
  }

  shouldFeatured(member: Member | null | undefined, item: Item): boolean {
    return shouldFeatured(member, item);
  }

  makeRecommendations(
    menu: Menu | null | undefined,
    member: Member | null | undefined,
    profile: TasteProfile | null | undefined,
    kind = 'main',
    max?: number | null,
    time = this.timeService.convertNowDateToStoreTimeZone(this.orderManager.store?.timezone),
  ): Recommendation[] {
    if (!menu || !profile) {
      return [];
    }
    const likes = compileLikes(profile);
    const found = new Map<number, Recommendation>();
    for (const original of [...(menu.categories ?? []), ...toList(menu.recommendation)]) {
      // The test leaves only what is offered now in the groups; the menu has to keep everything.
      const category = original.clone(Category);
      if (!this.isCandidate(category, kind, time)) {
        continue;
      }
      const group = category.groups[0];
      for (const item of group.items ?? []) {
        if (!found.has(item.id) && this.isRecommendable(category, group, item, kind, time)) {
          const recommendation = calculateScore(member, profile, item, likes);
          found.set(item.id, Object.assign(recommendation, { category, itemgroup: group, item }));
        }
      }
    }
    const recommendations = [...found.values()].sort(compareRecommendation);
    return max ? recommendations.slice(0, max) : recommendations;
  }

  private isCandidate(category: Category, kind: string, time: number): boolean {
    const groups = category.groups?.length ?? 0;
    if (!groups || (kind === 'single' && groups > 1)) {
      return false;
    }
    const { store, mode } = this.orderManager;
    return (
      !!store && this.menuManager.isAvailableCategory(store, category, mode === 'takeaway', true, time, mode)
    );
  }

  private isRecommendable(
    category: Category,
    group: ItemGroup,
    item: Item,
    kind: string,
    time: number,
  ): boolean {
    const { store, mode } = this.orderManager;
    return (
      !!store &&
      item.price > 1 &&
      !(kind === 'single' && item.groupIds?.length > 1) &&
      !this.inventoryManager.isSoldout(item) &&
      this.menuManager.isAvailableItem(store, category, group, item, mode === 'takeaway', time, mode)
    );
  }
}

function toList(categories: Category | Category[] | null | undefined): Category[] {
  return categories ? [categories].flat() : [];
}
