import { Data } from '../data';
import type { OrderItem } from '../items/order-item';
import { RoundingHelper } from '../rounding-helper';
import type { Order } from '../order/order';
import type { Store } from '../store/store';
import type { Benefit } from './benefit';
import { countUnits, isConditionSatisfied, isLineConcerned, isSameCode } from './condition-tests';
import { copySet } from './copy-set';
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

  isSatisfied(order: Order, discount: Discount | null | undefined): boolean {
    return !!discount && isConditionSatisfied(this, order, discount);
  }

  getLevel(): ConditionLevel {
    return (this.level ??= levels[this.type] ?? '');
  }

  getDisplay(): string {
    return (this.display ??= displays[this.type] ?? '');
  }

  /** Whether a line is one that the condition is about. */
  oiContainsCode(line: OrderItem): boolean {
    return isLineConcerned(this, line);
  }

  hasExistingItemLevelDiscount(line: OrderItem, discount: Discount): boolean {
    if (this.getLevel() !== 'item' || !line.discounts?.length) {
      return false;
    }
    Data.log('occupied: ', discount.name);
    return line.discounts.some((own) => own.id === discount.id || own.level === 'item');
  }

  isMainItemOnly(): boolean {
    return (
      this.type === 'total' ||
      (['itemgroup', 'itemgroup_count', 'item_count'].includes(this.type) && !this.traverseItemsDiscountable)
    );
  }

  promoCodeCheck(entered: string | null | undefined, code: string | null | undefined): boolean {
    return isSameCode(this, entered, code);
  }

  /** Applies the benefit to the order, or to the lines that the condition is about, and returns the amount. */
  apply(order: Order, discount: Discount, benefit: Benefit, store: Store, precision = 1): number {
    if (this.getLevel() !== 'item') {
      return benefit.apply(order, this, discount, null, 0, store, precision);
    }
    const isCounted = this.type === 'itemgroup_count' || this.type === 'item_count';
    // The benefit itself notes the units for all other types.
    const claims = isCounted || this.type === 'item';
    const isOpen = (line: OrderItem) =>
      this.oiContainsCode(line) && !this.hasExistingItemLevelDiscount(line, discount) && openUnits(line) > 0;

    const lines = order.orderitems.filter(isOpen);
    let left = benefit.max;
    if (isCounted) {
      // The cheapest units go first.
      lines.sort((first, second) => first.total - second.total);
      if (left > 1) {
        left = Math.min(left, Math.floor(countUnits(lines) / this.count));
      }
    }
    let sum = 0;
    for (const line of lines) {
      const units = Math.min(left, openUnits(line));
      if (units <= 0) {
        break;
      }
      left -= units;
      const amount = benefit.apply(order, this, discount, line, units, store, precision);
      if (claims) {
        line.discountClaimed = (line.discountClaimed ?? 0) + units;
      }
      if (amount && discount.backendId) {
        line.discountCode = discount.backendId;
      }
      if (amount || benefit.applied) {
        line.discountDesc = discount.desc || discount.name;
      }
      sum += amount;
    }
    return RoundingHelper.round(sum, 6);
  }

  setCode(code: string): void {
    this.code = code;
  }

  setDisplay(display: string): void {
    this.display = display;
  }

  static cloneCondition(record: Partial<Condition>): Condition {
    const condition = copySet(new Condition(), record, copiedFields);
    if (record.tiers) {
      condition.tiers = [...record.tiers];
    }
    condition.getLevel();
    condition.getDisplay();
    return condition;
  }
}

const copiedFields = [
  'type',
  'code',
  'member',
  'amount',
  'applicable',
  'discounted',
  'applyHandling',
  'display',
  'prefix',
  'level',
  'source',
  'couponPoint',
  'count',
  'traverseItemsDiscountable',
  'ignoreCase',
  'demos',
] as const;

const displays: Record<string, string | undefined> = { guest: 'Guest', member: 'Member' };

const levels: Record<string, ConditionLevel | undefined> = {
  ...levelOf('item', 'item itemgroup exitemgroup exitem itemgroup_count item_count'),
  ...levelOf('order', 'all ordertype coupon guest member total code seats points source reward cardprefix'),
};

function levelOf(level: ConditionLevel, types: string): Record<string, ConditionLevel> {
  return Object.fromEntries(types.split(' ').map((type) => [type, level]));
}

const openUnits = (line: OrderItem): number => line.quantity - (line.discountClaimed ?? 0);
