import { Directive, signal } from '@angular/core';
import type { Wish } from '../../../engine/cart/base-cart.service';
import type { ItemSelectionOptions } from '../../../engine/cart/item-selection-options';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import type { OrderManager } from '../../../engine/order/order-manager';
import type { Item } from '../../../model/items/item';
import type { OrderItem } from '../../../model/items/order-item';

export type QuantityAction = 'add' | 'minus' | 'reset';

/** How many of a line the guest wants, and whether that may be one more or one fewer. */
@Directive()
export abstract class BaseQtyPage extends BaseOrderPage {
  readonly totalQty = signal(1);
  /** The dialog's own copy; its `note` is the remark of a new line. */
  mainItem!: Item;
  itemSelectionOpt?: ItemSelectionOptions | null;
  /** The cart's line that is edited. */
  editOi: OrderItem | null = null;
  isUnlockItem = false;
  /** The line as it stands; a new one after every change. Whatever asks this page about the choices follows it. */
  readonly line = signal<OrderItem | null>(null);
  /** Unlocked items are collected in an order of their own. */
  currentOrderManager: OrderManager = this.orderManager;

  getDefaultItemQty(item: Item, unlock = false): number {
    if (this.isQuantityFixed()) return this.itemSelectionOpt?.maxQty ?? 1;
    if (unlock || !this.getSetting('checkItemMin', false)) return 1;
    const min = item.min ?? 0;
    return this.currentOrderManager.getQuantity(item) < min ? min : 1;
  }

  canAddItems(item: Item, unlock = false): boolean {
    if (this.isQuantityFixed()) return false;
    if (unlock) return true;
    const reason = this.cartService.findObstacle(this.wishFor(this.totalQty() + 1, item))?.reason;
    // Of the others the guest hears after a tap.
    return reason !== 'dish' && reason !== 'order';
  }

  override canMinusItem(item: Item, unlock = false): boolean {
    if (this.isQuantityFixed() || this.totalQty() <= 1) return false;
    if (unlock || !this.getSetting('checkItemMin', false)) return true;
    const units = this.currentOrderManager.getQuantity(item) - this.replacedUnits + this.totalQty();
    return units > (item.min ?? 0);
  }

  changeTotalQty(action: QuantityAction, unlock = false): void {
    if (unlock) return this.changeUnlockQty(action);
    if (action === 'add') {
      if (!this.canAddItems(this.mainItem)) return;
      this.track('add');
      if (this.hasRoomFor(this.totalQty() + 1)) this.totalQty.update((units) => units + 1);
    } else if (this.canMinusItem(this.mainItem)) {
      if (action === 'minus') this.track('minus');
      this.totalQty.update((units) => (action === 'minus' ? units - 1 : 1));
    }
  }

  /** Whether the order can take that many; tells the guest why not. A discount sets how many there are of its own. */
  protected hasRoomFor(units: number): boolean {
    const isOfDiscount = this.isUnlockItem || !!this.editOi?.discountId;
    return isOfDiscount || this.cartService.hasRoomFor(this.wishFor(units));
  }

  protected track(action: string, item = this.mainItem): void {
    this.analyticsService.trackItemDialogAction(action, item);
  }

  /** Units of an edited line are in the order already, and make room for those that take their place. */
  private get replacedUnits(): number {
    return this.editOi?.quantity ?? 0;
  }

  private wishFor(units: number, item = this.mainItem): Wish {
    return { item, units, points: this.line()?.points, instead: this.editOi ?? undefined };
  }

  private changeUnlockQty(action: QuantityAction): void {
    if (action !== 'add') return this.totalQty.update((units) => Math.max(units - 1, 1));
    this.track('add');
    const max = this.cartService.unlockItemsMaxAmount;
    if (this.canAddUnlockItem(max, this.totalQty())) this.totalQty.update((units) => units + 1);
    else this.showUnlockItemMaxAlert(max ?? 0);
  }

  private isQuantityFixed(): boolean {
    return this.itemSelectionOpt?.canModifyQty === false;
  }
}
