import { Injectable, inject } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';
import { DirectoryContext } from '../../core/context/directory-context';
import { LazyService } from '../../core/routing/lazy.service';
import { Category } from '../../model/items/category';
import { copyGroups } from '../../model/items/copies';
import type { Item, ItemGroup } from '../../model/items/item';
import { Restrictions } from '../../model/store/availability';
import {
  checkAutoAlacarteCombo,
  linkVariations,
  patchItem,
  processMenu,
  processVariations,
} from '../../model/store/menu-links';
import { CategoryGroup, type ItemPlace, Menu, Store } from '../../model/store/store';
import type { Ad, Recommendation } from '../../model/store/store-records';
import { ComboAvailability } from './combo-availability';
import { InventoryManager } from './inventory-manager';
import { type Hours, MenuFilters } from './menu-filters';

type Maybe<T> = T | null | undefined;
/** Where, when and how somebody orders. */
type Visit = [store: Maybe<Store>, time: Maybe<number>, takeaway: boolean, mode?: Maybe<string>];

/** Answers whether a category, group, item or set may be offered now, for a store, mode and guest. */
@Injectable({ providedIn: 'root' })
export class MenuManager {
  /** "byod" once the ordering screens run. */
  static device: string | null = null;

  /** User groups of the current guest, for example "member". */
  userTypes: string[] = [];

  private readonly directoryContext = inject(DirectoryContext);
  private readonly inventoryManager = inject(InventoryManager);
  private readonly settingManager = inject(SettingManager);
  private readonly filters = new MenuFilters(this, () => MenuManager.device);
  private readonly fillsGroups = () => this.settingManager.get('menu.autoPickup', false);
  private readonly combos = new ComboAvailability(this.inventoryManager, false, this.fillsGroups);
  private readonly preparedCombos = new ComboAvailability(this.inventoryManager, true, this.fillsGroups);

  constructor() {
    inject(LazyService).setService('MenuManager', this);
  }

  get availableMap(): Record<string, boolean> {
    return this.combos.verdicts;
  }

  get availablePreparingMap(): Record<string, boolean> {
    return this.preparedCombos.verdicts;
  }

  clearAvailableMap(): void {
    this.combos.verdicts = {};
    this.preparedCombos.verdicts = {};
  }

  getTime(): number {
    return this.directoryContext.getTime();
  }

  // Items

  isAvailableItem(
    store: Store,
    category: Maybe<Category>,
    group: Maybe<ItemGroup>,
    item: Item,
    takeaway: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): boolean {
    return (
      this.filters.isItemPublished(category, group, item) &&
      this.isAvailableItemWithoutCheckItemPublish(store, category, group, item, takeaway, time, mode)
    );
  }

  isAvailableItemWithoutCheckItemPublish(
    store: Store,
    category: Maybe<Category>,
    _group: Maybe<ItemGroup>,
    item: Item,
    takeaway: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): boolean {
    return this.filters.passesItem(store, category, item, takeaway, time || this.getTime(), mode);
  }

  /** Replaces the group's `parentItems` when some of them are not available. */
  getAvailableItems(
    store: Store,
    category: Maybe<Category>,
    group: ItemGroup,
    takeaway: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): Item[] {
    const parents = group.parentItems ?? [];
    const isOffered = this.itemTest(store, category, group, takeaway, time, mode);
    const available = parents.flatMap((item) => {
      const variations = (item.variations ?? []).filter(isOffered);
      if (!isOffered(item) || !this.filters.isOnThisChannel(item)) {
        return variations;
      }
      item.variations = variations;
      return [item];
    });
    if (available.length !== parents.length) {
      group.parentItems = available;
    }
    return available;
  }

  getAvailableMainItems(
    store: Store,
    category: Category,
    takeaway: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): Item[] {
    const group = category.groups?.[0];
    return group ? this.getAvailableItems(store, category, group, takeaway, time, mode) : [];
  }

  /** Whether guests can have the dish there at the time. */
  isServed(store: Store, { c, ig, i }: ItemPlace, mode?: Maybe<string>, time?: Maybe<number>): boolean {
    const takeaway = mode === 'takeaway';
    return (
      // The test takes unavailable items out of the category that it is given.
      this.isAvailableCategory(store, Object.assign(new Category(), c), takeaway, true, time, mode) &&
      this.isAvailableItem(store, c, ig, i, takeaway, time, mode)
    );
  }

  // Categories

  /** Gives the category copies of its groups that hold only what is available. */
  isAvailableCategory(
    store: Store,
    category: Category,
    takeaway: boolean,
    checkPublished: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): boolean {
    const moment = time || this.getTime();
    if (!this.filters.passesCategory(store, category, takeaway, checkPublished, moment, mode)) {
      return false;
    }
    category.groups = copyGroups(category.groups ?? []);
    this.processAvailableItemsInItemGroup(category.groups, store, category, takeaway, moment, mode);
    return !!category.groups[0]?.parentItems?.length;
  }

  getAvailableCategories(...[store, time, takeaway, mode]: Visit): Category[] {
    const moment = time || this.getTime();
    if (!store?.menu || !Store.isOpeningHours(store, moment)) {
      return [];
    }
    return (store.menu.categories ?? []).filter(
      (category) =>
        this.filters.isOnThisChannel(category) &&
        this.isAvailableCategory(store, category, takeaway, true, moment, mode),
    );
  }

  /** Takes unavailable items out of the groups themselves, and out of the groups of their sets. */
  processAvailableItemsInItemGroup(
    groups: ItemGroup[],
    store: Store,
    category: Maybe<Category>,
    takeaway: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): void {
    for (const group of groups) {
      linkVariations(group);
      const isOffered = this.itemTest(store, category, group, takeaway, time, mode);
      const isForUser = this.filters.isAvailableByUserGroup(group);
      group.parentItems = isForUser ? (group.parentItems ?? []).filter(isOffered) : [];
      for (const item of group.parentItems) {
        item.variations = (item.variations ?? []).filter(isOffered);
        this.processAvailableItemsInItemGroup(item.groups ?? [], store, category, takeaway, time, mode);
      }
    }
  }

  getAvailableUnlocks(...visit: Visit): Category[] | null {
    return this.specialCategories(visit[0]?.menu?.unlocks, ...visit);
  }

  getAvailableGifts(...visit: Visit): Category[] | null {
    return this.specialCategories(visit[0]?.menu?.gifts, ...visit);
  }

  getAvailableRecommendation(...visit: Visit): Category | null {
    const category = visit[0]?.menu?.recommendation;
    return this.specialCategories(category && [category], ...visit)?.[0] ?? null;
  }

  getAvailableRecommendations(
    store: Store,
    recommendations: Recommendation[],
    takeaway: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): Recommendation[] {
    return recommendations.filter(
      ({ category, itemgroup, item }) =>
        this.isAvailableItem(store, category, itemgroup, item, takeaway, time, mode) &&
        this.isAvailableCategory(store, category, takeaway, false, time, mode),
    );
  }

  getAvailableCategoryGroups(store: Store, time?: Maybe<number>): CategoryGroup[] {
    return (store.menu?.cgroups ?? []).filter(
      (group) => !!group['published'] && this.filters.isWithinOwnHours(store, group as Hours, time),
    );
  }

  isAvailableAd(store: Store, ad: Ad, _takeaway?: boolean, time?: Maybe<number>): boolean {
    return this.filters.isWithinOwnHours(store, ad, time);
  }

  // Groups and sets

  isAvailableGroup(
    store: Store,
    category: Maybe<Category>,
    group: ItemGroup,
    takeaway: boolean,
    time?: Maybe<number>,
    _modifierGroup = false,
    mode?: Maybe<string>,
  ): boolean {
    return this.combos.isAvailableGroup(group, this.choiceTest(store, category, takeaway, time, mode));
  }

  /** Items that are being prepared count as missing. */
  isAvailableGroupCheckPrep(
    ...[store, category, group, takeaway, time, , mode]: Parameters<MenuManager['isAvailableGroup']>
  ): boolean {
    return this.preparedCombos.isAvailableGroup(
      group,
      this.choiceTest(store, category, takeaway, time, mode),
    );
  }

  isAvailableCombo(
    store: Store,
    category: Category,
    item: Item,
    takeaway: boolean,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): boolean {
    const test = this.choiceTest(store, category, takeaway, time, mode);
    return this.combos.isAvailableCombo(category, item, test);
  }

  isAvailableComboCheckPrep(
    ...[store, category, item, takeaway, time, mode]: Parameters<MenuManager['isAvailableCombo']>
  ): boolean {
    const test = this.choiceTest(store, category, takeaway, time, mode);
    return this.preparedCombos.isAvailableCombo(category, item, test);
  }

  updateAvailableItem(category: Category, item: Item, available: boolean): void {
    this.combos.verdicts[`${category.id}-${item.id}`] = available;
  }

  // Single filters

  isAvailableByUserGroup(entity: Restrictions): boolean {
    return this.filters.isAvailableByUserGroup(entity);
  }

  isAvailabeByPeriods(store: Store, codes: Maybe<string[]>, time?: Maybe<number>): boolean {
    return this.filters.isAvailabeByPeriods(store, codes, time);
  }

  // Menus

  /** Links the categories, groups and items of a loaded menu. */
  processMenu(menu: Menu): Menu {
    return processMenu(menu);
  }

  processVariations(group: ItemGroup, items: Record<string, Item>): void {
    processVariations(group, items);
  }

  patchItem(items: Record<string, Item>, item: Item): void {
    patchItem(items, item);
  }

  checkAutoAlacarteCombo(items: Record<string, Item>): void {
    checkAutoAlacarteCombo(items, this.settingManager.get('alacarteFlowForComboWithNoSubItem', false));
  }

  static getCategory(menu: Maybe<Menu>, id: number | string): Category | null {
    return menu?.cmap?.[id] ?? null;
  }

  static getItemGroup(menu: Maybe<Menu>, id: number | string): ItemGroup | null {
    return menu?.gmap?.[id] ?? null;
  }

  static getItem(_menu: Maybe<Menu>, group: Maybe<ItemGroup>, id: number | string): Item | null {
    return group?.items?.find((item) => item.id === id) ?? null;
  }

  static isSingle(category: Category, item: Item): boolean {
    return category.igMode === 'single' || (category.igMode !== 'combo' && !item.groupIds?.length);
  }

  private itemTest(
    store: Store,
    category: Maybe<Category>,
    group: ItemGroup,
    takeaway: boolean,
    time: Maybe<number>,
    mode: Maybe<string>,
  ): (item: Item) => boolean {
    const moment = time || this.getTime();
    return (item) => this.isAvailableItem(store, category, group, item, takeaway, moment, mode);
  }

  private choiceTest(
    store: Store,
    category: Maybe<Category>,
    takeaway: boolean,
    time: Maybe<number>,
    mode: Maybe<string>,
  ): (group: ItemGroup, item: Item) => boolean {
    return (group, item) => this.isAvailableItem(store, category, group, item, takeaway, time, mode);
  }

  /** Categories outside the menu's own list are judged at the chosen time. */
  private specialCategories(
    categories: Maybe<Category[]>,
    ...[store, time, takeaway, mode]: Visit
  ): Category[] | null {
    if (!store?.menu || !categories || !Store.isOpeningHours(store, time || this.getTime())) {
      return null;
    }
    // The menu's own categories keep its own groups: only these follow a change of prices.
    return categories
      .map((category) => category.clone(Category))
      .filter((category) => this.isAvailableCategory(store, category, takeaway, false, null, mode));
  }
}
