import { Data } from '../data';
import type { OrderItem } from '../items/order-item';
import type { Order } from '../order/order';
import type { Store } from '../store/store';
import type { Benefit } from './benefit';
import type { Discount } from './discount';

export type ConditionLevel = 'item' | 'order' | '';

/** What an order must fulfil before a discount applies. */
export class Condition extends Data {
  class = 'Condition';
  declare type: string;
  /** Ids, order types or a promo code; several are separated by ",". */
  declare code?: string;
  declare member?: boolean;
  declare tiers?: string[];
  declare amount?: number;
  /** Quantity needed for one application. */
  count = 1;
  /** How many times the condition applies to the order, as the last test found. */
  applicable = 1;
  /** Amounts are tested against the grand total instead of the total. */
  discounted = false;
  declare applyHandling?: boolean;
  declare prefix?: string;
  declare source?: string[] | string;
  declare couponPoint?: number;
  /** Kinds of guests that the condition is about, by their identity card. */
  declare demos?: string[];
  /** Percentages count every discountable item of a line, not only the main item. */
  declare traverseItemsDiscountable?: boolean;
  declare ignoreCase?: boolean;
  declare level?: ConditionLevel;
  declare display?: string;

  isSatisfied(_order: Order, _discount: Discount | null | undefined): boolean {
    throw new Error('not built yet');
  }

  getLevel(): ConditionLevel {
    throw new Error('not built yet');
  }

  getDisplay(): string {
    throw new Error('not built yet');
  }

  /** Whether a line is one that the condition is about. */
  oiContainsCode(_line: OrderItem): boolean {
    throw new Error('not built yet');
  }

  hasExistingItemLevelDiscount(_line: OrderItem, _discount: Discount): boolean {
    throw new Error('not built yet');
  }

  isMainItemOnly(): boolean {
    throw new Error('not built yet');
  }

  promoCodeCheck(entered: string | null | undefined, code: string | null | undefined): boolean {
    return this.ignoreCase ? entered?.toLowerCase() === code?.toLowerCase() : entered === code;
  }

  apply(_order: Order, _discount: Discount, _benefit: Benefit, _store: Store, _precision = 1): number {
    throw new Error('not built yet');
  }

  setCode(code: string): void {
    this.code = code;
  }

  setDisplay(display: string): void {
    this.display = display;
  }

  static cloneCondition(_record: Partial<Condition>): Condition {
    throw new Error('not built yet');
  }
}
