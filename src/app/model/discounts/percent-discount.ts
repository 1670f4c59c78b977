import type { Item } from '../items/item';
import { OrderItem } from '../items/order-item';
import type { Order } from '../order/order';
import { RoundingHelper } from '../rounding-helper';
import type { Store } from '../store/store';
import type { Benefit } from './benefit';
import type { Condition } from './condition';
import type { Discount } from './discount';

const amountOf = (items: Item[], units: number): number =>
  items.reduce((sum, item) => sum + (item.price ?? 0) * item.quantity * units, 0);

/** Rounds the discount of a line as the store's menu wants it. */
export function roundLineDiscount(value: number, precision: number, store: Store): number {
  switch (store.menu?.settings?.['discountRoundMode']) {
    case 'rounddown':
      return RoundingHelper.floor(value, precision);
    case 'roundup':
      return RoundingHelper.ceil(value, precision);
    default:
      return RoundingHelper.round(value, precision);
  }
}

/** The percentage of an amount; the store rounds either the discount or what is left to pay. */
export function percentOf(base: number, percent: number, precision: number, store: Store): number {
  const settings = store.menu?.settings;
  const own = settings?.['discountRoundingPrecision'];
  const places = typeof own === 'number' ? own : (precision ?? 1);
  const discount = (base * percent) / 100;
  switch (settings?.['discountRoundMethod']) {
    case 'round2discount':
      return RoundingHelper.round(discount, places);
    case 'round2net':
      return RoundingHelper.round(base - RoundingHelper.round(base - discount, places), 6);
    default:
      return discount;
  }
}

/** Takes a percentage off the whole order and notes the share of each line. */
export function discountOrder(
  benefit: Benefit,
  order: Order,
  condition: Condition,
  discount: Discount,
  store: Store,
  precision: number,
): number {
  const percent = benefit.percent ?? 0;
  const everyItem = !!discount.conditions?.some((entry) => entry.traverseItemsDiscountable);
  let base = condition.discounted ? order.grandTotal : order.total;
  for (const line of order.orderitems) {
    const items = OrderItem.getFlattenItems(line, true);
    const isDiscountable = (item: Item) => (everyItem ? item : items[0]).discountable;
    base -= amountOf(
      items.filter((item) => !isDiscountable(item)),
      line.quantity,
    );
    const share = (amountOf(items.filter(isDiscountable), line.quantity) * percent) / 100;
    line.discount = line.discounts.length
      ? line.discounts.reduce((sum, own) => (own.level === 'order' ? share : sum + share), line.discount)
      : line.discount + share;
    line.discount = roundLineDiscount(line.discount, precision, store);
    noteDiscount(line, discount);
  }
  return percentOf(base, percent, precision, store);
}

/** Takes a percentage off some units of a line. */
export function discountLine(
  benefit: Benefit,
  condition: Condition,
  discount: Discount,
  line: OrderItem,
  units: number,
  store: Store,
  precision: number,
): number {
  const percent = benefit.percent ?? 0;
  const main = OrderItem.getMainItem(line);
  let amount = 0;
  if (main?.discountable) {
    const items = OrderItem.getFlattenItems(line, true);
    const base = line.total * units - amountOf(itemsAtFullPrice(condition, discount, items), units);
    const siblings = line.groups.find((group) => group.id === main.pgroupId)?.items ?? [];
    const excluded = siblings.filter((item) => !item.discountable);
    amount = percentOf(base, percent, precision, store) - (amountOf(excluded, units) * percent) / 100;
    amount = roundLineDiscount(amount, precision, store);
  }
  line.discount = amount;
  noteDiscount(line, discount);
  return amount;
}

/** The main item is known to be discountable; the conditions say whether the others count too. */
function itemsAtFullPrice(condition: Condition, discount: Discount, items: Item[]): Item[] {
  const isGroupType = condition.type === 'itemgroup' || condition.type === 'itemgroup_count';
  const everyItem =
    !condition.isMainItemOnly() &&
    discount.conditions?.some((entry) => entry.traverseItemsDiscountable === !isGroupType);
  return everyItem ? items.filter((item) => !item.discountable) : items.slice(1);
}

export function noteDiscount(line: OrderItem, discount: Discount): void {
  if (!line.discounts.includes(discount)) {
    line.discounts.push(discount);
  }
}
