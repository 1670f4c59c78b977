import { Component, EventEmitter, Input, Output, booleanAttribute, inject } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { OrderFlowManager } from '../../../engine/flow/order-flow-manager';
import { PreorderPosting } from '../../../engine/store-entry/preorder-posting';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** The wide button that leads on from the cart, or from a menu list to the cart. */
@Component({
  selector: 'app-cart-action',
  imports: [screenParts],
  template: `
    <div class="cart-btn" [class.is-active]="!orderManager.isEmpty()">
      @if (asksForPreference) {
        <button
          type="button"
          class="pay-btn"
          [disabled]="orderManager.isEmpty()"
          (throttleClick)="selectPreferenceClicked()"
        >
          {{ 'byod.components.cart.select-dining-preference' | translate }}
        </button>
      } @else if (!cart) {
        <button
          type="button"
          class="pay-btn"
          [class.min-order]="checkOrderMin?.status"
          [disabled]="checkoutDisabled()"
          (throttleClick)="checkoutClicked()"
        >
          {{ label | translate }}
        </button>
      }
    </div>
  `,
  styles: `
    @layer components {
      .cart-btn {
        padding: 8px 16px;
      }
      .pay-btn {
        display: block;
        width: 100%;
        min-height: 48px;
        padding: 8px 24px;
        border-radius: 9999px;
        background: var(--P);
        color: var(--PC);
        font-size: 1rem;
        font-weight: 600;
        text-transform: uppercase;
        transition: background-color 150ms ease-out;
      }
      .pay-btn:hover:not(.min-order) {
        background: var(--P600);
      }
      .pay-btn:disabled,
      .min-order {
        background: #f1f1f1;
        color: #c5c5c5;
      }
    }
  `,
})
export class CartActionComponent extends BaseOrderComponent {
  /** The button sits in the cart. */
  @Input({ transform: booleanAttribute }) cart = false;
  @Input({ transform: booleanAttribute }) showSelectDiningPreference = false;
  @Input({ transform: booleanAttribute }) disableCheckout = false;
  @Input({ transform: booleanAttribute }) notConfirmed = false;
  /** The minimum amount; `status` is true while the order is below it. */
  @Input() checkOrderMin?: { value: number; status: boolean } | null;
  /** False on a menu list, where the button opens the cart. */
  @Input({ transform: booleanAttribute }) cartPage = true;

  @Output() readonly checkout = new EventEmitter<void>();

  private readonly orderFlowManager = inject(OrderFlowManager);
  private readonly preorders = inject(PreorderPosting);

  protected get asksForPreference(): boolean {
    return this.cart ? this.orderContext.mode === 'view' : this.showSelectDiningPreference;
  }

  protected get label(): string {
    if (this.orderContext.mode === 'byod') return 'byod.components.cart.confirm';
    if (!this.cartPage) return 'byod.components.cart.view-cart';
    return this.showSaveOrderText() ? 'byod.components.cart.save-order' : 'byod.components.cart.checkout';
  }

  checkoutDisabled(): boolean {
    const hasNothing = this.orderManager.isEmpty() && !this.orderManager.hasOfferAlone();
    return (
      (hasNothing && !this.settingManager.get('allowEmptyOrderToCart', false)) ||
      this.disableCheckout ||
      this.notConfirmed
    );
  }

  checkoutClicked(): void {
    if (this.checkOrderMin?.status) {
      const price = `${this.context.currencySign}${this.checkOrderMin.value}`;
      const message = this.t.instant('byod.components.cart.min-order-update', { price });
      this.dialogService.showAlert('', message);
    } else if (this.orderContext.mode === 'preorder') {
      if (this.cartPage) this.preorders.savePreOrder();
      this.open(this.cartPage ? 'order-saved' : 'cart');
    } else if (this.orderContext.isPreKiosk() && this.isLastStep()) {
      this.postPreKiosk();
    } else {
      this.checkout.emit();
    }
  }

  selectPreferenceClicked(): void {
    this.orderFlowManager.showModeSelectorForCart();
  }

  private isLastStep(): boolean {
    return this.cartPage || this.orderFlowManager.isSkipMobileCartPageFlow();
  }

  private postPreKiosk(): void {
    const order = this.orderManager.getOrder();
    if (!order) return;
    this.preorders.handlePrekiosk(order, this.dialogService, (posted) =>
      this.open('prekiosk-order-status', { order: posted, showHomeBtn: true }),
    );
  }

  private open(page: string, state?: object): void {
    const path = `/order/store/${this.orderContext.storeId}/${page}`;
    this.routingService.navigate(path, { queryParams: { back: true }, state });
  }
}
