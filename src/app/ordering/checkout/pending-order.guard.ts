import { Injectable, Injector, inject } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, RouterStateSnapshot } from '@angular/router';
import { OrderContext } from '../../core/context/order-context';
import type { PostedAnswer, PostedCharge, QrCodeParams } from '../../model/order/payment';

/** In the history's entry of the page, which outlives it: browsers drop a tab while its guest pays in another app. */
export interface PendingState extends QrCodeParams {
  orderId?: number;
  /** Of a transfer or a code that needs more than its content. */
  charge?: PostedCharge;
  /** What points and coupons have left to pay. */
  chargeAmount?: number;
  /** The time for the payment runs from here. */
  shownAt?: number;
}

/** Lets guests see a pending order only while there is one that still has to be paid. */
@Injectable({ providedIn: 'root' })
export class PendingOrderGuard implements CanActivate {
  /** For the page: a way to pay on the page before it takes the posted answer along when it goes. */
  answer?: PostedAnswer | null;

  private readonly injector = inject(Injector);
  private readonly orderContext = inject(OrderContext);

  async canActivate(route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Promise<GuardResult> {
    console.log('PendingOrderGuard');
    if (!this.orderContext.responsePostedOrderJson) {
      const { PendingReturn } = await import('./pending-return');
      const result = await this.injector.get(PendingReturn).resume(route, url);
      if (result !== true) return result;
    }
    this.answer = this.orderContext.responsePostedOrderJson;
    return true;
  }
}
