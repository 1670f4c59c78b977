import { Data, Json } from '../data';
import { Category } from '../items/category';
import type { Benefit } from './benefit';
import type { Condition } from './condition';

/**
 * A promotion: all conditions must hold, and the first benefit is the one that applies. Both stay the plain records that came with it:
 * the backend works out what they come to, and the rules in their classes would only make the first download larger.
 */
export class Discount extends Data {
  class = 'Discount';
  declare id: number;
  declare name: string;
  declare desc?: string;
  declare backendId?: string;
  /** The highest goes first; discounts of one group compete by it. */
  declare priority?: number;
  declare group?: string;
  declare enabled?: boolean;
  declare periods?: string[];
  declare brandIds?: number[];
  /** Only at these stores; an empty list means all. */
  declare enabledStoreIds?: number[];
  /** Only in these modes; an empty list means all. */
  declare modes?: string[] | null;
  /** All must hold: each has a `type`, such as `total` with an `amount`, or `code` with the promo `code`. */
  declare conditions?: Partial<Condition>[];
  /** The first applies: `percent` or `amount` with a field of that name, or `unlock` with the `code` of a category. */
  declare benefits?: Partial<Benefit>[];
  declare unlocks?: Category[];
  /** Categories whose first group lists the gift items. */
  declare gifts?: Category[];
  alone = false;
  /** The order may be placed although nothing is left to pay. */
  declare allowZeroTotal?: boolean;

  // What the discount came to
  available = 0;
  declare amount?: number;
  declare level?: string;
  declare quantity?: number;
  declare overpay?: number;

  override toProperty(key: string, value: unknown): unknown {
    return key === 'unlocks' ? Data.toDataArray(Category, value as Json[]) : value;
  }

  static toDiscountData(discount: Discount): Json {
    return { id: discount.id };
  }
}
