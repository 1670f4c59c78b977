import { Data } from '../data';
import type { Category } from '../items/category';
import type { Item } from '../items/item';
import { OrderItem } from '../items/order-item';
import type { Order } from '../order/order';
import { RoundingHelper } from '../rounding-helper';
import type { Store } from '../store/store';
import type { Condition } from './condition';
import { countUnits, thresholdBase, timesIn } from './condition-tests';
import { copySet } from './copy-set';
import type { Discount } from './discount';
import { discountLine, discountOrder, noteDiscount, percentOf, roundLineDiscount } from './percent-discount';

/** What a discount grants. */
export class Benefit extends Data {
  class = 'Benefit';
  declare type: string;
  declare amount?: number;
  declare percent?: number;
  fixedamount = 0;
  declare code?: string;
  declare code2?: string;
  declare useCodes?: boolean;
  declare codes?: (string | number)[];
  declare possibleStoreIds?: number[];
  /** The most units or applications it grants. */
  max = 1;
  /** Granted for each person of the table. */
  declare paxDiscountable?: boolean;
  declare display?: string;
  declare display2?: string;
  applied = false;
  used = 0;

  /** What this grants to the order, or to some units of a line; the amount is 0 when it grants no money. */
  apply(
    order: Order,
    condition: Condition,
    discount: Discount,
    line: OrderItem | null | undefined,
    units: number,
    store: Store,
    precision = 1,
  ): number {
    switch (this.type) {
      case 'fixedamount':
        return line && !this.isUsedUp(condition, discount)
          ? this.fixPrice(condition, discount, line, units)
          : 0;
      case 'amount':
        return this.isUsedUp(condition, discount)
          ? 0
          : this.takeAmount(order, condition, discount, line, units);
      case 'percent':
        return this.takePercent(order, condition, discount, line, units, store, precision);
      case 'gift':
        this.applied = this.code ? !!this.findGift(discount) : this.applied;
        return 0;
      case 'unlock':
        this.countUnlocked(order, discount);
        return 0;
      default:
        return 0;
    }
  }

  fetchUnlock(discount: Discount): Category | undefined {
    return discount.unlocks?.find((category) => String(category.id) === String(this.code));
  }

  findGift(discount: Discount): Item | undefined {
    return discount.gifts
      ?.flatMap((category) => category.groups?.[0]?.items ?? [])
      .find((item) => String(item.id) === String(this.code));
  }

  isDiscount(): boolean {
    return this.type !== 'unlock';
  }

  isItemDiscount(): boolean {
    return this.type === 'amount';
  }

  setMainItemDiscounted(line: OrderItem, amount: number, discount: Discount): void {
    for (const item of line.groups?.[0]?.items ?? []) {
      item.discounted = true;
      item.discount = amount;
      item.discountCode = discount.backendId ?? '';
      item.discountedId = discount.id;
    }
  }

  round(value: number): number {
    return RoundingHelper.round(value, 2);
  }

  orderItemDiscountRound(value: number, precision: number, store: Store): number {
    return roundLineDiscount(value, precision, store);
  }

  discountRound(base: number, precision: number, store: Store): number {
    return percentOf(base, this.percent ?? 0, precision, store);
  }

  static cloneBenefit(record: Partial<Benefit>): Benefit {
    return copySet(new Benefit(), record, copiedFields);
  }

  private isUsedUp(condition: Condition, discount: Discount): boolean {
    return condition.type === 'itemgroup' && discount.available >= this.max;
  }

  private fixPrice(condition: Condition, discount: Discount, line: OrderItem, units: number): number {
    const count = Math.max(units, 1);
    const price = OrderItem.getMainItem(line)?.price ?? 0;
    const amount = this.round(
      (this.fixedamount < line.total ? price - this.fixedamount : this.fixedamount) * count,
    );
    line.discount = amount;
    noteDiscount(line, discount);
    this.setMainItemDiscounted(line, amount, discount);
    if (!['itemgroup_count', 'item_count', 'item'].includes(condition.type)) {
      line.discountClaimed = (line.discountClaimed ?? 0) + count;
    }
    discount.available += count;
    return amount;
  }

  private takeAmount(
    order: Order,
    condition: Condition,
    discount: Discount,
    line: OrderItem | null | undefined,
    units: number,
  ): number {
    if (!this.amount || this.amount <= 0) {
      return 0;
    }
    let count = 1;
    if (condition.type === 'total') {
      count = condition.amount ? timesIn(thresholdBase(condition, order, discount), condition.amount) : 0;
    } else if (condition.getLevel() === 'item') {
      const isCounted = condition.type === 'itemgroup_count' || condition.type === 'item_count';
      count = isCounted ? units : (line?.quantity ?? 0);
    }
    count = Math.min(count, this.max);
    const amount = this.round(this.amount * count);
    if (amount > order.grandTotal) {
      discount.overpay = this.round(amount - order.grandTotal);
    }
    if (line) {
      line.discount = amount;
      noteDiscount(line, discount);
    }
    discount.available += count;
    return amount;
  }

  private takePercent(
    order: Order,
    condition: Condition,
    discount: Discount,
    line: OrderItem | null | undefined,
    units: number,
    store: Store,
    precision: number,
  ): number {
    if (!this.percent) {
      return 0;
    }
    if (!line) {
      discount.available += 1;
      return discountOrder(this, order, condition, discount, store, precision);
    }
    const count = Math.max(Math.min(line.quantity, this.max), units);
    discount.available += count;
    return discountLine(this, condition, discount, line, count, store, precision);
  }

  private countUnlocked(order: Order, discount: Discount): void {
    if (!this.code) {
      return;
    }
    const lines = order.orderitems.filter((line) => String(line.categoryId) === String(this.code));
    this.used = this.fetchUnlock(discount) ? countUnits(lines) : 0;
    this.applied = this.used === 0;
  }
}

const copiedFields = [
  'type',
  'amount',
  'code',
  'code2',
  'max',
  'percent',
  'applied',
  'used',
  'display',
  'display2',
  'fixedamount',
  'useCodes',
  'codes',
  'possibleStoreIds',
  'paxDiscountable',
] as const;
