import { Injectable, inject } from '@angular/core';
import { CartService } from '../../../engine/cart/cart.service';
import { UnlockCategoryHandlerService } from '../../../engine/flow/unlock-category-handler.service';
import type { Offer } from '../../../model/discounts/offer';
import { CheckoutState } from '../state/checkout-state';
import { Calculation } from './calculation';

/** The guest's points, offers, discount cards and tip: each change is calculated. */
@Injectable()
export class Benefits {
  private readonly state = inject(CheckoutState);
  private readonly calculation = inject(Calculation);
  private readonly cartService = inject(CartService);
  private readonly unlockCategoryHandlerService = inject(UnlockCategoryHandlerService);

  redeemPointConfirmed(points: number): void {
    this.state.redeemPoints = points;
    this.state.orderManager.keepWishes({ points });
    this.calculation.caculateOrder();
  }

  redeemPointConfirmChanged(isConfirmed: boolean): void {
    this.state.redeemPointConfirm = isConfirmed;
    this.state.arePointsAwaited = false;
  }

  redeemPointExpandChanged(isOpen: boolean): void {
    this.state.redeemPointExpanded = isOpen;
    this.state.arePointsAwaited = false;
  }

  selectedOfferUpdated(): void {
    this.unlockCategoryHandlerService.setCheckoutPageSelectUnlock(true);
    this.calculation.caculateOrder();
  }

  removeOffer(offer: Offer): void {
    this.cartService.removeOffer(offer);
    this.calculation.caculateOrder();
  }

  phDiscountSubmitted(): void {
    this.calculation.caculateOrder();
  }

  addingTips(amount: number): void {
    // The price details name the store's default tip while they are being drawn.
    setTimeout(() => {
      this.state.tips = amount;
      this.calculation.caculateOrder();
    });
  }
}
