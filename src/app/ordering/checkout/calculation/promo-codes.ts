import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DialogService } from '../../../core/dialog/dialog.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { CheckoutState } from '../state/checkout-state';

/** Promo codes from their entry until the backend has judged them. */
@Injectable()
export class PromoCodes {
  /** The line was down when it was to be judged: the next tap that orders tries it again. */
  unjudged = '';
  /** Where an order takes one code only, `currentPromoCode` has pushed this one out. */
  private former: string | null = null;

  private readonly state = inject(CheckoutState);
  private readonly dialogService = inject(DialogService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly translate = inject(TranslateService);

  applyPromoCodeDiscount(code: string): void {
    const { state } = this;
    state.currentPromoCode = code;
    this.unjudged = '';
    if (state.multiPromoCode) state.orderManager.setPromoCodes(code);
    else {
      this.former = state.orderManager.promoCode;
      state.orderManager.setPromoCode(code);
    }
    this.analyticsService.trackApplyPromoCode(code);
    state.calculationWanted.next();
  }

  promoCodeRemoveClicked(code: string): void {
    this.drop(code);
    this.state.calculationWanted.next();
  }

  /** The guest keeps it for another order: what counted before it counts again. */
  declineCode(code: string): void {
    const { currentPromoCode, multiPromoCode, orderManager } = this.state;
    const isFormerBack = !multiPromoCode && code === currentPromoCode;
    this.drop(code);
    if (isFormerBack) orderManager.setPromoCode(this.former || null);
    this.state.calculationWanted.next();
  }

  promoCodeSuccessHandle(): void {
    if (!this.state.currentPromoCode) return;
    this.toast('byod.pages.checkout-page.discount-code-ok');
    this.state.currentPromoCode = '';
  }

  promoCodeInvalidHandle(): void {
    if (!this.state.currentPromoCode) return;
    this.tellRefusal();
    this.drop(this.state.currentPromoCode);
  }

  /** Nobody has judged the new code: the last accepted one stays, and the new one waits in its field for another try. */
  takeBackCode(wasLineDown: boolean): void {
    const { currentPromoCode, multiPromoCode, orderManager } = this.state;
    if (!currentPromoCode) return;
    if (wasLineDown) this.unjudged = currentPromoCode;
    this.drop(currentPromoCode);
    if (!multiPromoCode) orderManager.setPromoCode(orderManager.order?.promoCode || null);
  }

  /** A code from a link or from an earlier visit was refused; kept, it would spoil every calculation. */
  dropEarlierCodes(): void {
    const { orderManager } = this.state;
    this.tellRefusal();
    orderManager.setPromoCode(null);
    orderManager.resetPromoCodes();
    if (orderManager.order) {
      orderManager.order.promoCode = undefined;
      orderManager.order.promoCodes = undefined;
    }
  }

  tellRefusal(): void {
    this.toast('byod.pages.checkout-page.discount-code-fail');
  }

  private drop(code: string): void {
    const { state } = this;
    if (state.multiPromoCode) state.orderManager.removeFromPromoCodes(code);
    // An earlier code for the same discount may have kept its place, and the total counts on it.
    else if (state.orderManager.promoCode === code) state.orderManager.setPromoCode(null);
    state.currentPromoCode = '';
  }

  private toast(key: string): void {
    this.dialogService.showToast(this.translate.instant(key), 2000, 'bottom');
  }
}
