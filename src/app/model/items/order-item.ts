import { Data, ImageMap, Json } from '../data';
import type { Discount } from '../discounts/discount';
import type { Category } from './category';
import { Item, ItemGroup } from './item';
import { toOrderItemData } from './item-json';

/** How a line differs from what the guest has chosen, because the menu has changed since then. */
export interface LineChanges {
  /** By item id: the name that it was chosen by, where it has another now. */
  was?: Record<string, string>;
  /** Choices that the menu no longer has. */
  lost?: string[];
  /** By item id: what it cost then, where staff have made it dearer. */
  cost?: Record<string, number>;
  /** The group in which the guest has to choose anew before the dish can be ordered. */
  asks?: string;
}

/** One line of an order: the chosen items by group; the first item of the first group is the main item. */
export class OrderItem extends Data {
  class = 'OrderItem';
  declare category?: Category;
  declare categoryId?: number;
  declare categoryType?: string;
  declare storeId?: number;
  groups: ItemGroup[] = [];
  groupIds: number[] = [];
  itemIds: number[] = [];
  /** All items of all groups in one list. */
  items: Item[] = [];
  /** On the lines of a calculated order, for their pictures. */
  declare firstGroupItems?: Item[];
  quantity = 1;
  total = 0;
  combo = false;
  modifiable = false;
  recommended = false;
  declare takeout?: boolean;
  declare note?: string;
  declare message?: string;
  /** None where all is as it was chosen. It is never posted. */
  declare changes?: LineChanges;
  declare barcode?: string;
  declare images?: ImageMap;
  declare cgroupId?: number;
  declare departmentId?: number;
  declare weighting?: number;
  handling = 0;
  declare serviceCharge?: number;
  declare packing?: number;
  declare grandTotal?: number;
  points = 0;
  usedPoints = 0;

  discount = 0;
  discounts: Discount[] = [];
  /** The discount that the line was added for; "<discount id>#<offer id>" when an offer brought it. */
  declare discountId?: number | string;
  declare offerId?: number | string;
  declare discountCode?: string;
  declare discountDesc?: string;
  /** Units already used by a discount. */
  declare discountClaimed?: number;
  declare tmpApplied?: number;
  unlockDiscountConditionType: 'promoCode' | 'reward' | 'others' | null = null;

  override toProperty(key: string, value: unknown): unknown {
    switch (key) {
      case 'items':
        return Data.toDataArray(Item, value as Json[]);
      case 'groups':
        return Data.toDataArray(ItemGroup, value as Json[]);
      default:
        return value;
    }
  }

  setDicountcode(discountId: number | string): void {
    this.discountId = discountId;
  }

  setRecommended(recommended: boolean): void {
    this.recommended = recommended;
  }

  static getMainItem(line: OrderItem): Item | undefined {
    return line.items?.length ? line.items[0] : line.groups?.[0]?.items?.[0];
  }

  static isSet(line: OrderItem): boolean {
    if (line.groups?.length > 1 || line.combo) {
      return true;
    }
    const item = OrderItem.getMainItem(line);
    return !!item && Item.isSet(line.category, item);
  }

  static flattenItems(line: OrderItem): void {
    line.items = OrderItem.getFlattenItems(line, true);
  }

  static getFlattenItems(line: OrderItem, withModifiers = false): Item[] {
    const items: Item[] = [];
    for (const item of (line.groups ?? []).flatMap((group) => group.items ?? [])) {
      items.push(item);
      if (withModifiers) {
        for (const modifier of (item.mgroups ?? []).flatMap((group) => group.items ?? [])) {
          modifier.modifier = true;
          items.push(modifier);
        }
      }
    }
    return items;
  }

  static isOrderItemHasCategoryType(line: OrderItem, type: string): boolean {
    return line.category?.type === type || line.categoryType === type;
  }

  static isUnlockOrderItem(line: OrderItem): boolean {
    return line.category?.type === 'unlock' || line.categoryType === 'unlockItem';
  }

  static isAccessoryOrderItem(line: OrderItem): boolean {
    return OrderItem.isOrderItemHasCategoryType(line, 'accessory');
  }

  static toOrderItemsData(lines: OrderItem[], onlyPositiveQty = false): Json[] {
    return lines.map((line) => toOrderItemData(line, onlyPositiveQty));
  }

  static toOrderItemData(line: OrderItem, onlyPositiveQty = false): Json {
    return toOrderItemData(line, onlyPositiveQty);
  }
}
