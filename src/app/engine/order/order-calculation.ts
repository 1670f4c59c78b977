import type { SubscribeService } from '../../core/events/subscribe.service';
import { amountPlaces } from '../../model/currency';
import type { Category } from '../../model/items/category';
import type { Item, ItemGroup } from '../../model/items/item';
import { lineTotal } from '../../model/items/line-total';
import { OrderItem } from '../../model/items/order-item';
import {
  countPackages,
  deliveryCharge,
  findPackageItem,
  isPackageLine,
  isPackedOrder,
  serviceCharge,
  takeawayCharge,
  type MenuPlace,
} from '../../model/order/charges';
import {
  currencyPrecision,
  grandTotal,
  overpaid,
  safeNumber,
  taxPrecision,
} from '../../model/order/grand-total';
import type { Order } from '../../model/order/order';
import {
  addSubTax,
  applyTaxRule,
  containedTax,
  taxByRules,
  type TaxedItem,
  type TaxEntries,
} from '../../model/order/tax';
import { randomUuid } from '../../model/random-uuid';
import { RoundingHelper } from '../../model/rounding-helper';
import type { Store } from '../../model/store/store';
import type { TaxRule } from '../../model/store/store-records';

/**
 * The figures of one store's order, shown while the guest builds it. Discounts are the server's: what a checkout copied into the
 * order stays in force until the next one.
 */
export abstract class OrderCalculation {
  order: Order | null = null;
  store!: Store;
  /** The menu's settings as they were when the order was created. */
  menuSettings: Record<string, unknown> = {};
  /** Units in the order, without accessories. */
  count = 0;
  /** What of it a reload brings back: what a discount adds comes only at the checkout. */
  keptCount = 0;
  total = 0;
  /** Units by the id of a line's main item. */
  quantities: Record<string, number> = {};

  protected abstract readonly subscribeService: SubscribeService;

  abstract addSingleItem(category: Category, group: ItemGroup, item: Item): OrderItem;

  calculate(): void {
    this.calculateOrder();
  }

  calculateOrderItem(line: OrderItem): void {
    line.total = lineTotal(line.items, this.store.currency);
  }

  /** A changed order is a new one to the backend. One that was only restored keeps its `uuid`, also where it is saved again. */
  calculateOrder(uuid = randomUuid()): void {
    const order = this.order;
    if (!order) {
      return;
    }
    // Before anything is summed up: it can change the lines.
    this.matchPackageLine(order);
    this.calcDiscountGrandTotal();
    order.uuid = uuid;
    this.subscribeService.next('order', order);
  }

  /** The figures of the lines and the discount as they stand; nobody is told. */
  calcDiscountGrandTotal(): void {
    const order = this.order;
    if (order) {
      this.sumLines(order);
      order.handling = this.getHandling();
      order.serviceCharge = this.getServiceCharge();
      order.tax = this.getTax();
      this.calcGrandTotal();
    }
  }

  private sumLines(order: Order): void {
    this.count = this.keptCount = 0;
    this.quantities = {};
    const places = amountPlaces(this.store.currency);
    const totals: number[] = [];
    let points = 0;
    for (const line of order.orderitems) {
      const itemId = OrderItem.getMainItem(line)?.id ?? '';
      this.quantities[itemId] = (this.quantities[itemId] ?? 0) + line.quantity;
      if (line.categoryType !== 'accessory') {
        this.count += line.quantity;
        if (!OrderItem.isUnlockOrderItem(line)) this.keptCount += line.quantity;
      }
      totals.push(RoundingHelper.round(line.quantity * line.total, places));
      points += line.quantity * (line.points || 0);
    }
    this.total = RoundingHelper.sum(totals);
    order.total = this.total;
    order.grandTotal = this.total;
    order.discount ||= 0;
    order.usedPointsForItem = points;
    order.usedPoints = points + safeNumber(order.usedPointsToMoney);
  }

  /** The item whose line the calculation keeps up to date, in menus that sell packages. */
  protected findPackagePlace(order: Order): MenuPlace | undefined {
    const code = this.store.menu?.settings?.['packageCode'];
    return code && isPackedOrder(order) ? findPackageItem(this.store.menu, code) : undefined;
  }

  private matchPackageLine(order: Order): void {
    const place = this.findPackagePlace(order);
    if (!place) {
      return;
    }
    const packages = countPackages(order, place.item.backendId);
    const line = order.orderitems.find(
      (each) => isPackageLine(each) && OrderItem.getMainItem(each)?.id === place.item.id,
    );
    if (line) {
      line.quantity = packages;
    } else if (packages > 0) {
      // Calculates the order again, and so comes back to set the quantity.
      this.addSingleItem(place.category, place.group, place.item);
    }
  }

  getHandling(): number {
    return this.order?.orderitems.length ? this.handleTakeawayCharge() + this.handleDeliveryCharge() : 0;
  }

  handleTakeawayCharge(): number {
    return this.order ? takeawayCharge(this.order, this.store) : 0;
  }

  handleDeliveryCharge(): number {
    return this.order ? deliveryCharge(this.order, this.store.menu) : 0;
  }

  /** Also adds the charge to the order's sum, on which the tax is based. */
  getServiceCharge(): number {
    const { order, store } = this;
    const settings = store.menu?.settings;
    const onlyType = settings?.['serviceChargeApplyOrderType'];
    if (!order || (onlyType && onlyType !== order.type)) {
      return 0;
    }
    const charge = serviceCharge(order, store, !!settings?.['serviceChargeApplyAfterDiscounted']);
    order.grandTotal = RoundingHelper.sum([order.grandTotal, charge]);
    return charge;
  }

  getTax(): number {
    const { order, store, menuSettings } = this;
    if (!order) {
      return 0;
    }
    if (!store.menu?.taxRules?.length) {
      return containedTax(order, store);
    }
    const { taxes, tax } = taxByRules(
      order,
      store.menu.taxRules,
      {
        serviceCharge: !!menuSettings['serviceChargeTaxable'],
        handling: !!menuSettings['handlingChargeTaxable'],
        discount: !store.menu.settings?.['taxIgnoreDiscount'],
      },
      this.getPrecision(),
    );
    order.taxes = taxes;
    return tax;
  }

  calculateExTax(rule: TaxRule, item: TaxedItem, lineQuantity: number, entries: TaxEntries): void {
    applyTaxRule(rule, item, lineQuantity, entries, this.getPrecision());
  }

  addSubTax(
    rate: number | undefined,
    alias: string | undefined,
    item: TaxedItem,
    lineQuantity: number,
    entries: TaxEntries,
    rule: TaxRule,
  ): void {
    addSubTax(rate, alias, item, lineQuantity, entries, rule, this.getPrecision());
  }

  calcGrandTotal(): void {
    if (this.order) {
      this.order.grandTotal = grandTotal(this.order, this.menuSettings, this.store.currency);
      this.order.overpay = overpaid(this.order);
    }
  }

  getStoreGrandTotalPrecision(currency: string | undefined): number {
    return currencyPrecision(currency);
  }

  /** Decimal places of tax amounts. */
  getPrecision(): number {
    return taxPrecision(this.menuSettings, this.store.currency);
  }

  getSafeNum(value: unknown): number {
    return safeNumber(value);
  }
}
