/*
 * Shows the suggested items as cards whose taps add to or remove from the cart while the dialog
 * stays open. The checkout button runs the cart checks again, and only if nothing stands in the
 * way is the answer given and the caller can go on. From then on taps on the cards no longer
 * change the cart.
 */
import { Component } from '@angular/core';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import type { Item } from '../../../model/items/item';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { CartChecks } from '../../cart/cart-checks';
import type { Suggestions } from '../../cart/upsell-items';
import { ItemCardComponent } from '../../menu/item-card/item-card.component';
import { CartActionComponent } from '../../menu/toolbar/cart-action.component';

/** The store's suggestions, once more on the way to the checkout. Answers when the guest goes on. */
@Component({
  selector: 'app-upsell-item-dialog',
  imports: [CartActionComponent, ItemCardComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  template: `
    <app-sub-bar closeBackBehaviour [back]="false" [title]="'byod.components.cart.suggest' | translate" />
    <div class="ui-body grid content-start gap-2 p-edge">
      @if (suggestions.category; as category) {
        @for (item of suggestions.items; track item.id) {
          <!-- Favourites are kept on the menu; here the heart would do nothing. -->
          <app-item-card
            class="[&_.favortie-item-container]:hidden"
            [item]="item"
            [category]="category"
            [quantity]="getItemQuantity(item)"
            [selected]="checkSelected(category, item)"
            [soldout]="cartService.isSoldout(item)"
            (itemClicked)="change(item, 'add')"
            (removeClicked)="change(item, 'remove')"
          />
        }
      }
    </div>
    <footer class="ui-action-bar">
      <app-cart-action class="-mx-4 -my-2" (checkout)="checkoutClicked()" />
    </footer>
  `,
})
export default class UpsellItemDialogComponent extends BaseOrderPage {
  /**
   * May be empty: the cards need a category, so without input just the bar and the footer show.
   */
  protected readonly suggestions: Partial<Suggestions> = this.navParams.input ?? {};
  private readonly checks = new CartChecks();
  private readonly answer = new AnswerOnce();

  /**
   * Keeps the dialog open after an item is added, so that the guest can take several before going
   * on.
   */
  override isCloseAllDialogAfterAddToCart(): boolean {
    return false;
  }

  protected change(item: Item, type: 'add' | 'remove'): void {
    const { category, itemGroup } = this.suggestions;
    // The category and group are optional in the input but needed for a cart change. Once the
    // answer is given the order is on its way, and a late tap must not alter it.
    if (category && itemGroup && !this.answer.isGiven)
      this.itemSelected({ category, itemgroup: itemGroup, item, type, isRecommend: type === 'add' });
  }

  /** The cart made its checks before anything was changed here. */
  protected checkoutClicked(): void {
    // Items added or removed here can bring up an obstacle that wasn't there before. It is then
    // shown as an alert and no answer is given, so the guest can still change the cart and try
    // again.
    const obstacle = this.checks.findObstacle();
    if (obstacle) this.dialogService.showAlert('', obstacle);
    else this.answer.give();
  }
}
