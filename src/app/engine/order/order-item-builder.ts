import type { Category } from '../../model/items/category';
import { cloneIG, cloneItem, cloneOrderItem, createEmptyCategory } from '../../model/items/copies';
import { deepCopy } from '../../model/deep-copy';
import { isCountComplete, isOverfull, isWeightComplete } from '../../model/items/group-rules';
import { Item, ItemGroup } from '../../model/items/item';
import { lineTotal } from '../../model/items/line-total';
import { OrderItem } from '../../model/items/order-item';
import { RoundingHelper } from '../../model/rounding-helper';
import type { Store } from '../../model/store/store';

/** A number for each item id. */
type ItemNumbers = Record<string, number>;

/** Where a line comes from in today's menu. */
export interface LineOrigins {
  category: Category | undefined;
  groups: ItemGroup[];
  item: Item | undefined;
  /** The group that lists the item. */
  itemIg: ItemGroup | undefined;
}

/**
 * Puts one order line together from what the guest chooses. Position 0 holds the main item's group, the positions after it the
 * groups of a set.
 */
export class OrderItemBuilder {
  static readonly createEmptyCategory = createEmptyCategory;
  static readonly cloneIG = cloneIG;
  static readonly cloneItem = cloneItem;
  static readonly cloneOrderItem = cloneOrderItem;

  category: Category | null = null;
  /** The chosen items by position; a position can be empty. */
  groups: (ItemGroup | null)[] = [];
  /** Chosen quantity and weight of each item by position. */
  qmap: ItemNumbers[] = [];
  wmap: ItemNumbers[] = [];
  /** The groups that the line may hold, the main item's first. */
  originGroups: ItemGroup[] = [];
  /** Groups (by id) of which the guest wants nothing. */
  noNeedConfirm: Record<string, boolean> = {};
  noNeedConfirmButtonFlag = false;
  /** The menu limits the weight of choices instead of their number. */
  readonly menuWithItemCountTypeWeighting: boolean;
  /** The last line built, and all of its items. */
  orderItem: OrderItem | null = null;
  items: Item[] = [];

  constructor(readonly store: Store) {
    this.menuWithItemCountTypeWeighting = store.menu?.settings?.['itemCountType'] === 'weighting';
  }

  setCategory(category: Category | null): void {
    this.category = category;
  }

  /** Sets the quantity of an item. */
  setItem(...[group, item, position, quantity = 1, ...more]: Parameters<OrderItemBuilder['plusItem']>): void {
    this.plusItem(group, item, position, quantity, ...more);
  }

  /**
   * Adds one unit, or with a quantity sets it. Units that can carry modifiers or a message of their own are kept apart.
   * @param newAddTime without it the unit keeps the item's moment of creation, and with that the modifiers chosen for it
   */
  plusItem(
    group: ItemGroup,
    item: Item,
    position: number,
    quantity = 0,
    newAddTime = true,
    copyModifiers = false,
  ): void {
    delete this.noNeedConfirm[group.id];
    item.modifiable = Item.isModifiable(this.store.menu?.imap?.[item.id] ?? item);
    const isSingleUnit = item.modifiable || Item.isSetMessageLimit(item);

    const chosen = (this.groups[position] ??= cloneIG(group));
    let entry = isSingleUnit ? undefined : findLast(chosen.items, ({ id }) => id === item.id);
    if (!entry) {
      entry = cloneItem(item, copyModifiers);
      entry.quantity = 0;
      if (!newAddTime) {
        entry.addTime = item.addTime;
      }
      chosen.items.push(entry);
    }
    entry.quantity = quantity || entry.quantity + 1;
    note(this.qmap, position, item.id, entry.quantity, isSingleUnit);
    if (entry.weighting) {
      entry.totalWeighting = entry.weighting * entry.quantity;
      note(this.wmap, position, item.id, entry.totalWeighting, isSingleUnit);
    }
  }

  /** Takes away one unit, the last one added first. */
  minusItem(_group: ItemGroup | null, item: Item, position: number, anyAddTime = true): void {
    const items = this.groups[position]?.items;
    const entry = findLast(
      items ?? [],
      ({ id, addTime }) => id === item.id && (anyAddTime || addTime === item.addTime),
    );
    if (!items || !entry) {
      return;
    }
    entry.quantity--;
    note(this.qmap, position, item.id, -1, true);
    if (entry.weighting) {
      entry.totalWeighting = entry.weighting * entry.quantity;
      note(this.wmap, position, item.id, -entry.weighting, true);
    }
    if (entry.quantity <= 0) {
      items.splice(items.indexOf(entry), 1);
    }
  }

  clearItems(position: number): void {
    this.groups[position] = null;
    this.qmap[position] = {};
    this.wmap[position] = {};
  }

  /** A new line of the current choices. The line holds the builder's own groups and items, not copies. */
  build(quantity?: number): OrderItem | null {
    const category = this.category;
    if (!category) {
      console.error('ERROR! Category must be set!');
      return null;
    }
    if (!this.store.id) {
      console.warn('store is empty! ');
    }
    const line = new OrderItem();
    line.category = createEmptyCategory(category);
    line.categoryId = category.id;
    line.categoryType = category.type;
    line.cgroupId = category.cgroupId;
    line.images = category.images;
    line.departmentId = category.departmentId;
    line.note = this.orderItem?.note;
    line.quantity = quantity || 1;
    line.storeId = this.store.id;
    line.groups = this.groups.filter((group) => !!group);
    OrderItem.flattenItems(line);

    const { items } = line;
    line.modifiable = items.some((item) => item.modifiable);
    line.points = items.reduce((sum, item) => sum + Math.max(item.points || 0, 0), 0);
    line.takeout = findLast(items, (item) => !!item.marker)?.marker === 'takeaway';
    line.combo = !!items[0]?.combo && category.igMode === 'combo';
    line.total = lineTotal(items, this.store.currency);

    this.orderItem = line;
    this.items = items;
    return line;
  }

  clone(): OrderItemBuilder {
    const copy = new OrderItemBuilder(this.store);
    const { category, groups, items, qmap, wmap } = this;
    return Object.assign(copy, { category, ...deepCopy({ groups, items, qmap, wmap }) });
  }

  setOriginGroups(mainItemGroup: ItemGroup | null | undefined, mainItem: Item): void {
    this.originGroups = [...(mainItemGroup ? [mainItemGroup] : []), ...(mainItem.groups ?? [])];
  }

  getOriginGroups(): ItemGroup[] {
    return this.originGroups;
  }

  getItemGroupIndex_hasSelected(group: ItemGroup): number {
    return this.findIndexByGroups(this.groups, group);
  }

  getItemGroupIndex_allGroups(group: ItemGroup): number {
    return this.findIndexByGroups(this.originGroups, group);
  }

  findIndexByGroups(groups: readonly (ItemGroup | null | undefined)[], group: ItemGroup): number {
    return groups.findIndex((candidate) => candidate?.id === group.id);
  }

  getGroupById(id: number): ItemGroup | null {
    return this.groups.find((group) => group?.id === id) ?? null;
  }

  getItemGroupItemsQuantity(group: ItemGroup): number {
    return sumOf(this.qmap[this.getItemGroupIndex_hasSelected(group)]);
  }

  getQuantity(itemId: number): number {
    return this.groups.reduce((sum, _, position) => sum + this.getQuantityInGroup(position, itemId), 0);
  }

  getQuantityInGroup(position: number, itemId: number): number {
    return this.qmap[position]?.[itemId] ?? 0;
  }

  getChoices(position: number): number {
    return this.findItems(position).filter((item) => item.quantity).length;
  }

  findItems(position: number): Item[] {
    return this.groups[position]?.items ?? [];
  }

  isGroupCompleted(group: ItemGroup | null | undefined): boolean {
    if (this.menuWithItemCountTypeWeighting) {
      return this.isGroupCompletedByWeighting(group);
    }
    if (!group) return true;
    const units = this.getItemGroupItemsQuantity(group);
    return (
      isCountComplete(group, units, !!this.noNeedConfirm[group.id]) &&
      !isOverfull(group, this.getGroupById(group.id))
    );
  }

  isGroupCompletedByWeighting(group: ItemGroup | null | undefined): boolean {
    return (
      !group ||
      isWeightComplete(
        group,
        this.getTotalWeightOfAllSelectedItemsInItemGroup(group),
        !!this.noNeedConfirm[group.id],
      )
    );
  }

  isWeightValidForNextAdd(group: ItemGroup, item: Item, units: number): boolean {
    const chosen = this.getTotalWeightOfAllSelectedItemsInItemGroup(group);
    const weight = RoundingHelper.sum([chosen, units * (item.weighting ?? 0)]);
    return !group.maxItemWeighting || weight <= group.maxItemWeighting;
  }

  getTotalWeightOfAllSelectedItemsInItemGroup(group: ItemGroup): number {
    return sumOf(this.wmap[this.getItemGroupIndex_hasSelected(group)]);
  }

  getTotalItemWeightInItemGroup(position: number, itemId: number): number {
    return this.wmap[position]?.[itemId] ?? 0;
  }

  /** Finds the menu's records behind a line, and takes over its category. */
  findOrigins(line: OrderItem): LineOrigins {
    const menu = this.store.menu;
    const listed = menu?.cmap?.[line.categoryId ?? ''];
    const fallback = menu?.gmap?.[line.categoryId ?? ''];
    const category = listed ?? line.category;
    const mainItem = OrderItem.getMainItem(line);
    const item = menu?.gmap?.[line.groups[0]?.id]?.items.find(({ id }) => id === mainItem?.id);
    this.category = category ?? null;
    return {
      category,
      groups: listed?.groups ?? (fallback ? [fallback] : []),
      item,
      itemIg: item && menu?.rimap?.[item.id]?.ig,
    };
  }

  /** Loads the choices of a line; its main item's group, which is not among the item's own groups, lands at position 0. */
  transferAllItems(line: OrderItem, itemGroups: readonly ItemGroup[]): void {
    for (const group of line.groups) {
      const position = 1 + this.findIndexByGroups(itemGroups, group);
      for (const item of group.items) {
        this.setItem(group, item, position, item.quantity, false, true);
      }
    }
  }
}

/** Notes a number for an item: a positive one replaces the former unless it is to be added; the result is never negative. */
function note(maps: ItemNumbers[], position: number, itemId: number, value: number, add: boolean): void {
  const map = (maps[position] ??= {});
  const former = add || value <= 0 ? (map[itemId] ?? 0) : 0;
  map[itemId] = Math.max(RoundingHelper.sum([former, value]), 0);
}

function sumOf(map: ItemNumbers | undefined): number {
  return RoundingHelper.sum(Object.values(map ?? {}));
}

function findLast<T>(list: readonly T[], accepts: (element: T) => boolean): T | undefined {
  for (let index = list.length - 1; index >= 0; index--) {
    if (accepts(list[index])) {
      return list[index];
    }
  }
  return undefined;
}
