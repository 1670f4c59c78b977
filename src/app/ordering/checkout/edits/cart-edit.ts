import { Injectable, inject } from '@angular/core';
import { RoutingService } from '../../../core/routing/routing.service';
import { OrderFlowManager } from '../../../engine/flow/order-flow-manager';
import { Calculation } from '../calculation/calculation';
import { CheckoutScroll } from '../state/checkout-scroll';
import { CheckoutState } from '../state/checkout-state';
import { OrderBody } from '../state/order-body';

/** Changing the lines without leaving the checkout. The changes count once the guest confirms them. */
@Injectable()
export class CartEdit {
  private readonly state = inject(CheckoutState);
  private readonly orderBody = inject(OrderBody);
  private readonly scroll = inject(CheckoutScroll);
  private readonly calculation = inject(Calculation);
  private readonly orderFlowManager = inject(OrderFlowManager);
  private readonly routingService = inject(RoutingService);

  canEditCartInCheckoutPage(): boolean {
    return this.orderFlowManager.canEditCartInCheckoutPage();
  }

  /** The list of lines takes the checkpoint itself. */
  editClicked(): void {
    this.state.isEditing = !this.state.isEditing;
  }

  /** For an edit that doesn't begin at the list of lines. */
  startEditing(): void {
    if (this.state.isEditing) return;
    this.state.orderManager.saveOrderCheckpoint();
    this.state.isEditing = true;
  }

  editCartHandle(): void {
    const { state } = this;
    state.isEditing = false;
    state.orderManager.clearOrderCheckpoint();
    if (state.orderManager.isEmpty()) this.routingService.back();
    else if (state.calculates) this.calculation.caculateOrder();
  }

  abandon(): void {
    if (this.state.isEditing) this.state.orderManager.restoreLastOrderCheckpoint();
  }

  viewPriceDetailsClicked(): void {
    if (this.state.isEditing) this.editCartHandle();
    else this.scroll.scrollIntoPlaceOrder();
  }

  /** Coupons come without cutlery. This unticks it too, so a view asks before it reads the tick. */
  disabledCutlery(): boolean {
    const onlyCoupons = this.orderBody.isAllCouponInCart();
    if (onlyCoupons) this.state.orderManager.cutlery = false;
    return onlyCoupons;
  }
}
