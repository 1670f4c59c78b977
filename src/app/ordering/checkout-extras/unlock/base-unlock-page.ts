import { Directive, inject } from '@angular/core';
import type { UnlockEntry } from '../../../engine/cart/unlock-cart';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { UnlockItemHandlerService } from '../../../engine/flow/unlock-item-handler.service';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';

/** Base of the dialogs and lists whose picks wait in the holding order until the guest confirms. */
@Directive()
export abstract class BaseUnlockPage extends BaseOrderPage {
  /** Kept here: the cart drops it while the dialog is still in view. */
  protected readonly holding = this.cartService.unlockCatOrderManager;

  getTotal(): number {
    return this.holding?.getManagers().reduce((total, { order }) => total + (order?.total ?? 0), 0) ?? 0;
  }

  /** Tells the item dialogs where their line goes, and how many it may be. */
  protected turnTo({ store, category, max }: UnlockEntry): void {
    this.holding?.switchManager(store.id);
    this.cartService.unlockItemsMaxAmount = max;
    this.cartService.unlockCatCurrent = category;
  }
}

@Directive()
export abstract class BaseUnlockDialog extends BaseUnlockPage {
  /** None when the browser's forward button has opened a dialog that is done with. */
  protected readonly unlocks =
    (this.holding && (this.navParams.input?.['unlocks'] as UnlockEntry[] | undefined)) ?? [];
  protected readonly answer = new AnswerOnce();
  private readonly unlockItemHandlerService = inject(UnlockItemHandlerService);

  addToCartClicked(): void {
    if (!this.answer.isGiven)
      this.answer.give(
        this.unlockItemHandlerService.moveOrderItemFromUnlockManagerToOrderManager(this.unlocks),
      );
  }
}
