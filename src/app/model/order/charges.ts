import { amountPlaces } from '../currency';
import type { Category } from '../items/category';
import type { Item, ItemGroup } from '../items/item';
import { OrderItem } from '../items/order-item';
import { RoundingHelper } from '../rounding-helper';
import type { Menu, Store } from '../store/store';
import type { Order } from './order';

/** An item with its place in the menu. */
export interface MenuPlace {
  category: Category;
  group: ItemGroup;
  item: Item;
}

export function isPackedOrder(order: Order): boolean {
  return order.type === 'takeaway' || (order.type === 'kiosk' && !!order.takeout);
}

/** The charge of the order and of each package; the lines keep their share. */
export function takeawayCharge(order: Order, { menu, currency }: Store): number {
  if (!isPackedOrder(order)) {
    return 0;
  }
  const places = amountPlaces(currency);
  const perPackage = Math.max(menu?.pickupItemCharge ?? 0, 0);
  let charge = menu?.pickupCharge ?? 0;
  for (const line of order.orderitems) {
    const item = OrderItem.getMainItem(line);
    for (const perUnit of [perPackage * packagesOf(item), item?.handling ?? 0]) {
      if (perUnit) {
        line.handling = RoundingHelper.round(line.quantity * perUnit, places);
        charge += line.handling;
      }
    }
  }
  return RoundingHelper.round(charge, places);
}

export function deliveryCharge(order: Order, menu: Menu | undefined): number {
  return order.type === 'delivery' ? (menu?.deliveryCharge ?? 0) : 0;
}

/** The item that stands for the packages of an order; the last category that has one counts. */
export function findPackageItem(menu: Menu | undefined, packageCode: unknown): MenuPlace | undefined {
  let found: MenuPlace | undefined;
  for (const category of menu?.unlocks ?? []) {
    const group = category.groups?.[0];
    const item = group?.items.find((candidate) => candidate.backendId === packageCode);
    if (item) {
      found = { category, group, item };
    }
  }
  return found;
}

/** What a discount has unlocked names it; packages are unlocked by the dishes. */
export function isPackageLine(line: OrderItem): boolean {
  return OrderItem.isOrderItemHasCategoryType(line, 'unlock') && !line.discountId;
}

export function countPackages(order: Order, packageCode: unknown): number {
  const packages = order.orderitems.reduce((count, line) => {
    const item = OrderItem.getMainItem(line);
    return item?.backendId === packageCode ? count : count + line.quantity * packagesOf(item);
  }, 0);
  return RoundingHelper.ceil(packages, 0); // two items may share a package
}

function packagesOf(item: Item | undefined): number {
  return Math.max(item?.packing ?? 0, 0);
}

/**
 * The percentage of all items that take part; the lines keep their share.
 * @param afterDiscount the discount lowers the charge in proportion to its share of the order total
 */
export function serviceCharge(order: Order, { menu, currency }: Store, afterDiscount: boolean): number {
  const percent = menu?.serviceCharge ?? 0;
  if (!(percent > 0)) {
    return 0;
  }
  const places = amountPlaces(currency);
  const rate = percent / 100;
  let base = 0;
  for (const line of order.orderitems) {
    const lineBase = line.items
      .filter((item) => item.serviceChargeable)
      .reduce((sum, item) => sum + (item.price || 0) * item.quantity * line.quantity, 0);
    line.serviceCharge = RoundingHelper.round(lineBase * rate, places);
    base += lineBase;
  }
  if (afterDiscount && order.total) {
    base -= Math.min(order.discount / order.total, 1) * base;
  }
  return RoundingHelper.round(base * rate, places);
}
