import { Data } from '../data';
import type { Category } from '../items/category';
import type { Item } from '../items/item';
import type { OrderItem } from '../items/order-item';
import type { Order } from '../order/order';
import type { Store } from '../store/store';
import type { Condition } from './condition';
import type { Discount } from './discount';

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

  apply(
    _order: Order,
    _condition: Condition,
    _discount: Discount,
    _line: OrderItem | null | undefined,
    _units: number,
    _store: Store,
    _precision = 1,
  ): number {
    throw new Error('not built yet');
  }

  fetchUnlock(_discount: Discount): Category | undefined {
    throw new Error('not built yet');
  }

  findGift(_discount: Discount): Item | undefined {
    throw new Error('not built yet');
  }

  isDiscount(): boolean {
    return this.type !== 'unlock';
  }

  isItemDiscount(): boolean {
    return this.type === 'amount';
  }

  setMainItemDiscounted(_line: OrderItem, _amount: number, _discount: Discount): void {
    throw new Error('not built yet');
  }

  round(_value: number): number {
    throw new Error('not built yet');
  }

  orderItemDiscountRound(_value: number, _precision: number, _store: Store): number {
    throw new Error('not built yet');
  }

  discountRound(_base: number, _precision: number, _store: Store): number {
    throw new Error('not built yet');
  }

  static cloneBenefit(_record: Partial<Benefit>): Benefit {
    throw new Error('not built yet');
  }
}
