import { Injectable } from '@angular/core';
import type { Category } from '../../model/items/category';
import type { Item, ItemGroup } from '../../model/items/item';
import { patchItem, processMenu, processVariations } from '../../model/store/menu-links';
import type { OpeningHoursRecord } from '../../model/store/opening-hours';
import type { Period } from '../../model/store/period';
import type { CategoryGroup, Menu, Store } from '../../model/store/store';
import type { Ad, Recommendation } from '../../model/store/store-records';

type Maybe<T> = T | null | undefined;

/** Lists that narrow down where, when and for whom something is offered; an absent list does not. */
export interface Restrictions {
  users?: string[];
  modes?: string[];
  channels?: string[];
  containers?: string[];
  start?: number | string;
  end?: number | string;
}

/** Answers whether a category, group, item or set may be offered now, for a store, mode and guest. */
@Injectable({ providedIn: 'root' })
export class MenuManager {
  /** "byod" once the ordering screens run. */
  static device: string | null = null;
  static staticMenuMapForOh: Record<string, Menu> = {};

  availableMap: Record<string, boolean> = {};
  availablePreparingMap: Record<string, boolean> = {};
  /** User groups of the current guest, for example "member". */
  userTypes: string[] = [];
  /** Time and mode of a menu preview. */
  declare debugTime?: number;
  declare debugMode?: string;

  getTime(): number {
    throw new Error('not built yet');
  }

  setDebugTime(time: number | undefined): void {
    this.debugTime = time;
  }

  clearAvailableMap(): void {
    this.availableMap = {};
    this.availablePreparingMap = {};
  }

  isAvailableItem(
    _store: Store,
    _category: Maybe<Category>,
    _group: Maybe<ItemGroup>,
    _item: Item,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  isAvailableItemWithoutCheckItemPublish(
    _store: Store,
    _category: Maybe<Category>,
    _group: Maybe<ItemGroup>,
    _item: Item,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  /** Also takes unavailable items out of the category's groups. */
  isAvailableCategory(
    _store: Store,
    _category: Category,
    _takeaway: boolean,
    _checkPublished: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  isAvailableGroup(
    _store: Store,
    _category: Maybe<Category>,
    _group: ItemGroup,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _modifierGroup = false,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  isAvailableGroupCheckPrep(
    _store: Store,
    _category: Maybe<Category>,
    _group: ItemGroup,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _modifierGroup = false,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  isAvailableCombo(
    _store: Store,
    _category: Category,
    _item: Item,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  isAvailableComboCheckPrep(
    _store: Store,
    _category: Category,
    _item: Item,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  updateAvailableItem(_category: Category, _item: Item, _available: boolean): void {
    throw new Error('not built yet');
  }

  getAvailableCategories(
    _store: Maybe<Store>,
    _time: Maybe<number>,
    _takeaway: boolean,
    _mode?: Maybe<string>,
  ): Category[] {
    throw new Error('not built yet');
  }

  /** Replaces the group's `parentItems` when some of them are not available. */
  getAvailableItems(
    _store: Store,
    _category: Maybe<Category>,
    _group: ItemGroup,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): Item[] {
    throw new Error('not built yet');
  }

  getAvailableMainItems(
    _store: Store,
    _category: Category,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): Item[] {
    throw new Error('not built yet');
  }

  /** Takes unavailable items out of the groups themselves. */
  processAvailableItemsInItemGroup(
    _groups: ItemGroup[],
    _store: Store,
    _category: Maybe<Category>,
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): void {
    throw new Error('not built yet');
  }

  getAvailableUnlocks(
    _store: Maybe<Store>,
    _time: Maybe<number>,
    _takeaway: boolean,
    _mode?: Maybe<string>,
  ): Category[] | null {
    throw new Error('not built yet');
  }

  getAvailableGifts(
    _store: Maybe<Store>,
    _time: Maybe<number>,
    _takeaway: boolean,
    _mode?: Maybe<string>,
  ): Category[] | null {
    throw new Error('not built yet');
  }

  getAvailableRecommendation(
    _store: Maybe<Store>,
    _time: Maybe<number>,
    _takeaway: boolean,
    _mode?: Maybe<string>,
  ): Category | null {
    throw new Error('not built yet');
  }

  getAvailableRecommendations(
    _store: Store,
    _recommendations: Recommendation[],
    _takeaway: boolean,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): Recommendation[] {
    throw new Error('not built yet');
  }

  getAvailableCategoryGroups(_store: Store, _time?: Maybe<number>): CategoryGroup[] {
    throw new Error('not built yet');
  }

  isAvailableAd(_store: Store, _ad: Ad, _takeaway?: boolean, _time?: Maybe<number>): boolean {
    throw new Error('not built yet');
  }

  isItemMemberTierAvailable(_item: Maybe<Item>, _category: Maybe<Category>): boolean {
    throw new Error('not built yet');
  }

  isAvailableByUserGroup(_entity: Restrictions): boolean {
    throw new Error('not built yet');
  }

  isAvailablebyModes(_entity: Restrictions, _takeaway: boolean, _mode?: Maybe<string>): boolean {
    throw new Error('not built yet');
  }

  isAvailabeByPeriods(_store: Store, _codes: Maybe<string[]>, _time?: Maybe<number>): boolean {
    throw new Error('not built yet');
  }

  isAvailabeByBlockPeriods(_store: Store, _ids: Maybe<number[]>, _time?: Maybe<number>): boolean {
    throw new Error('not built yet');
  }

  isAvailableByMenuPeriodMode(
    _store: Store,
    _codes: Maybe<string[]>,
    _time?: Maybe<number>,
    _mode?: Maybe<string>,
  ): boolean {
    throw new Error('not built yet');
  }

  isAvailabeByStartEnd(_entity: Restrictions, _time?: Maybe<number>): boolean {
    throw new Error('not built yet');
  }

  isAvailabeByDate(_store: Store, _dates: Maybe<string>, _time?: Maybe<number>): boolean {
    throw new Error('not built yet');
  }

  isAvailableChannel(_entity: Restrictions, _channel: string, _container?: Maybe<string>): boolean {
    throw new Error('not built yet');
  }

  isItemPublished(_category: Maybe<Category>, _group: Maybe<ItemGroup>, _item: Item): boolean {
    throw new Error('not built yet');
  }

  isPeriodAvailable(
    _brandOpenings: Maybe<OpeningHoursRecord>,
    _period: Period,
    _time?: Maybe<number>,
  ): boolean {
    throw new Error('not built yet');
  }

  checkPrestopFromStart(_time: number, _period: Period): boolean {
    throw new Error('not built yet');
  }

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

  checkAutoAlacarteCombo(_items: Record<string, Item>): void {
    throw new Error('not built yet');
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
}
