import { Injectable, inject } from '@angular/core';
import { Benefit } from '../../model/discounts/benefit';
import { Condition } from '../../model/discounts/condition';
import type { Discount } from '../../model/discounts/discount';
import type { Reward } from '../../model/discounts/offer';
import { OrderItem } from '../../model/items/order-item';
import { discountPrecision, grandTotal, type TrimSettings } from '../../model/order/grand-total';
import type { Order } from '../../model/order/order';
import { RoundingHelper } from '../../model/rounding-helper';
import { Store } from '../../model/store/store';
import type { StoreOrderManager } from '../order/store-order-manager';
import { MenuManager } from './menu-manager';

type Calculator = Pick<StoreOrderManager, 'store' | 'calcDiscountGrandTotal'>;

/** A food court has no currency of its own. */
const COURT_PLACES = 1;

/** Works out promotions on the device. What a guest pays is the backend's calculation, never this one. */
@Injectable({ providedIn: 'root' })
export class DiscountManager {
  private readonly menuManager = inject(MenuManager);

  /** Starts afresh each time. With a manager the charges and taxes follow the discounts. */
  applyPromotions(order: Order, discounts: Discount[], orderManager?: Calculator): void {
    const store = storeOf(order, orderManager);
    order.discount = 0;
    order.orderitems.forEach(clearLine);
    order.grandTotal = grandTotal(order, (store.menu?.settings ?? {}) as TrimSettings, store.currency);
    this.applyInTurn(
      order,
      discounts,
      (discount) => this.apply(order, discount, orderManager),
      () => orderManager?.calcDiscountGrandTotal(),
    );
  }

  /** True when the order lists the discount afterwards. */
  apply(order: Order, discount: Discount, orderManager?: Calculator): boolean {
    const store = storeOf(order, orderManager);
    const places = this.getStoreGrandTotalPrecision(store);
    return (
      this.isInForce(discount, store) &&
      this.checkGroupPriority(order, discount) &&
      isSatisfied(order, discount) &&
      this.grant(order, discount, store, places, places)
    );
  }

  /** The discounts of the court come on top of those of its stores. */
  applyWholeOrderDiscounts(order: Order, discounts: Discount[]): void {
    const sumOfStores = (field: 'discount' | 'grandTotal') =>
      RoundingHelper.round(order.subs?.reduce((sum, sub) => sum + sub[field], 0) ?? 0, 2);
    order.discount = sumOfStores('discount');
    order.orderitems.forEach(clearLine);
    order.grandTotal = order.subs?.length ? sumOfStores('grandTotal') : order.total;
    this.applyInTurn(order, discounts, (discount) => this.applyCourt(order, discount));
  }

  applyCourt(order: Order, discount: Discount): boolean {
    const store = storeOf(order);
    return (
      isSatisfied(order, discount) &&
      this.grant(order, discount, store, this.getStoreGrandTotalPrecision(store), COURT_PLACES)
    );
  }

  checkPromotionConditionCanApply(order: Order, discount: Discount, store: Store): boolean {
    return this.isInForce(discount, store) && isSatisfied(order, discount);
  }

  /** False when a discount of the same group and a higher priority is in the order. */
  checkGroupPriority(order: Order, discount: Discount): boolean {
    const isBeaten =
      !!discount.group &&
      order.discounts.some((own) => own.group === discount.group && priorityOf(own) > priorityOf(discount));
    if (isBeaten) {
      const [benefit] = discount.benefits ?? [];
      const [condition] = discount.conditions ?? [];
      if (benefit) benefit.applied = false;
      if (condition) condition.applicable = 0;
    }
    return !isBeaten;
  }

  /** True as long as nothing in the order speaks against it. */
  isReawardSatisfied(reward: Reward, order: Order): boolean {
    const promotion = reward.findPromo_discount(order);
    const conditions = reward.discount?.conditions?.map(toCondition) ?? [];
    return !promotion || conditions.every((condition) => condition.isSatisfied(order, promotion));
  }

  getMainCondition(conditions: readonly Partial<Condition>[]): Condition | undefined {
    const all = conditions.map(toCondition);
    return all.find((condition) => condition.getLevel() === 'item') ?? all[0];
  }

  getAvailableDiscount(discounts: readonly Discount[], brandId: number, withoutBrand = false): Discount[] {
    return discounts.filter(({ brandIds }) =>
      withoutBrand ? !brandIds?.length : brandIds?.includes(brandId),
    );
  }

  sortDiscountPrioInDescending(discounts: Discount[]): Discount[] {
    return discounts.sort((first, second) => priorityOf(second) - priorityOf(first));
  }

  sortOrderItemInAscendingOrder(order: Order): void {
    order.orderitems.sort((first, second) => first.total - second.total);
  }

  getStoreGrandTotalPrecision(store: Store | null | undefined): number {
    return discountPrecision(store?.currency);
  }

  private applyInTurn(
    order: Order,
    discounts: Discount[],
    apply: (discount: Discount) => boolean,
    recalculate?: () => void,
  ): void {
    order.discounts = [];
    order.promotions = this.sortDiscountPrioInDescending([...discounts]);
    recalculate?.();
    let hasAlone = false;
    for (const discount of order.promotions) {
      clearOutcome(discount);
      if (discount.alone && hasAlone) {
        discount.conditions?.forEach((condition) => (condition.applicable = 0));
        continue;
      }
      if (apply(discount) && discount.alone && discount.benefits?.[0].isDiscount?.()) hasAlone = true;
      recalculate?.();
    }
  }

  private isInForce({ enabled, conditions, benefits, periods }: Discount, store: Store): boolean {
    return (
      !!enabled &&
      !!conditions?.length &&
      !!benefits?.length &&
      this.menuManager.isAvailabeByPeriods(store, periods)
    );
  }

  private grant(order: Order, discount: Discount, store: Store, places: number, sumPlaces: number): boolean {
    const benefits = discount.benefits?.map(toBenefit);
    discount.benefits = benefits;
    const condition = this.getMainCondition(discount.conditions ?? []);
    const benefit = benefits?.[0];
    if (!condition || !benefit) return false;

    // By the level later discounts tell which lines are taken.
    discount.level = condition.getLevel();
    const amount = RoundingHelper.round(condition.apply(order, discount, benefit, store, places), 2);
    if (amount > 0) {
      discount.amount = amount;
      discount.quantity = 1;
      order.grandTotal = Math.max(RoundingHelper.round(order.grandTotal - amount, 2), 0);
      order.discount = RoundingHelper.round(order.discount + amount, sumPlaces);
    } else if (!benefit.applied) {
      return false;
    }
    order.discounts.push(discount);
    return true;
  }
}

const priorityOf = (discount: Discount): number => discount.priority ?? 0;

const storeOf = (order: Order, orderManager?: Calculator): Store =>
  orderManager?.store ?? order.store ?? new Store();

// Discounts come with plain records.
const toCondition = (record: Partial<Condition>): Condition =>
  record instanceof Condition ? record : Condition.cloneCondition(record);

const toBenefit = (record: Partial<Benefit>): Benefit =>
  record instanceof Benefit ? record : Benefit.cloneBenefit(record);

function isSatisfied(order: Order, discount: Discount): boolean {
  const conditions = (discount.conditions ?? []).map(toCondition);
  discount.conditions = conditions;
  return conditions.every((condition) => condition.isSatisfied(order, discount));
}

/** What an earlier run granted must not count against this one. */
function clearOutcome(discount: Discount): void {
  discount.available = 0;
  discount.amount = undefined;
  discount.quantity = undefined;
  discount.overpay = undefined;
  discount.conditions?.forEach((condition) => (condition.applicable = 1));
}

function clearLine(line: OrderItem): void {
  line.tmpApplied = 0;
  line.discountClaimed = 0;
  line.discounts = [];
  line.discount = 0;
  line.discountCode = line.discountDesc = undefined;
  for (const item of OrderItem.getFlattenItems(line)) {
    item.discounted = false;
    item.discount = 0;
    item.discountCode = '';
    item.discountedId = undefined;
  }
}
