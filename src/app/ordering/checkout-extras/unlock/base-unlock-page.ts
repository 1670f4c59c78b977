import { Directive } from '@angular/core';
import type { UnlockEntry } from '../../../engine/cart/unlock-cart';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';

/** Base of the dialogs and lists whose picks wait in the holding order until the guest confirms. */
@Directive()
export abstract class BaseUnlockPage extends BaseOrderPage {
  /** Kept here: the cart drops it while the dialog is still in view. */
  protected readonly holding = this.cartService.unlockCatOrderManager;

  getTotal(): number {
    return this.holding?.getManagers().reduce((total, { order }) => total + (order?.total ?? 0), 0) ?? 0;
  }

  /** None when the browser's forward button has opened a dialog that is done with. */
  protected readUnlocks(): UnlockEntry[] {
    return (this.holding && (this.navParams.input?.['unlocks'] as UnlockEntry[] | undefined)) ?? [];
  }

  /** Tells the item dialogs where their line goes, and how many it may be. */
  protected turnTo({ store, category, max }: UnlockEntry): void {
    this.holding?.switchManager(store.id);
    this.cartService.unlockItemsMaxAmount = max;
    this.cartService.unlockCatCurrent = category;
  }
}
