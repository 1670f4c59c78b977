import { Directive, inject, signal } from '@angular/core';
import type { ItemSelectionOptions } from '../../../engine/cart/item-selection-options';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { InventoryManager } from '../../../engine/menu/inventory-manager';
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
  /** Unlocked items are collected in an order of their own. */
  currentOrderManager: OrderManager = this.orderManager;

  private readonly inventoryManager = inject(InventoryManager);

  getDefaultItemQty(item: Item, unlock = false): number {
    if (this.isQuantityFixed()) return this.itemSelectionOpt?.maxQty ?? 1;
    if (unlock || !this.getSetting('checkItemMin', false)) return 1;
    const min = item.min ?? 0;
    return this.currentOrderManager.getQuantity(item) < min ? min : 1;
  }

  canAddItems(item: Item, unlock = false): boolean {
    if (this.isQuantityFixed()) return false;
    if (unlock) return true;
    const units = this.totalQty() + 1 - this.replacedUnits;
    return (
      !this.orderManager.checkOrderMaxItem(units) &&
      !(this.getSetting('checkItemMax', false) && this.currentOrderManager.checkAddItemMax(item, units))
    );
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
      const hasRoom = this.editOi ? this.canAddItems(this.mainItem) : this.canAddItem(this.mainItem);
      if (!hasRoom) return;
      this.track('add');
      if (this.checkStock(this.totalQty() + 1)) this.totalQty.update((units) => units + 1);
    } else if (this.canMinusItem(this.mainItem)) {
      if (action === 'minus') this.track('minus');
      this.totalQty.update((units) => (action === 'minus' ? units - 1 : 1));
    }
  }

  /** Whether the stock covers that many beside those in the order; tells the guest when it doesn't. */
  protected checkStock(units: number): boolean {
    const currentQuantity = this.orderManager.getQuantity(this.mainItem) - this.replacedUnits;
    if (this.currentOrderManager.checkInventory(this.mainItem, units + currentQuantity)) return true;
    // Below 0 are marks, such as that of an item that is being prepared.
    const stock = Math.max(0, this.inventoryManager.getInv(this.mainItem));
    const message = this.t.instant('byod.components.cart.dialog-insufficient-stock', { stock }) as string;
    this.dialogService.showAlert('', message);
    return false;
  }

  protected track(action: string, item = this.mainItem): void {
    this.analyticsService.trackItemDialogAction(action, item);
  }

  /** Units of an edited line are in the order already, and make room for those that take their place. */
  private get replacedUnits(): number {
    return this.editOi?.quantity ?? 0;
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
