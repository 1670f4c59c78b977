import { Injectable, Injector, inject } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, RouterStateSnapshot } from '@angular/router';
import { OrderContext } from '../../core/context/order-context';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { RoutingService } from '../../core/routing/routing.service';
import { findPost } from '../../core/storage/posts';
import type { PostedCharge, QrCodeParams } from '../../model/order/payment';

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
  private readonly injector = inject(Injector);
  private readonly orderContext = inject(OrderContext);
  private readonly routeGuard = inject(RouteGuardService);
  private readonly routingService = inject(RoutingService);

  async canActivate(route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Promise<GuardResult> {
    console.log('PendingOrderGuard');
    const { responsePostedOrderJson, storeId, mode } = this.orderContext;
    if (responsePostedOrderJson) return true;
    // A new start for the order's own restaurant has no entry yet that could hold it.
    const { orderId } = route.queryParams as { orderId?: string };
    const kept = ((orderId ? findPost({ id: Number(orderId) })?.code : history.state) ?? {}) as PendingState;
    if (kept.orderId) {
      const { PendingReturn } = await import('./pending-return');
      return this.injector.get(PendingReturn).resume(kept, route);
    }
    const replaceUrl = true;
    if (storeId && mode) this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, { replaceUrl });
    // After a reload: the last checkpoint is the menu that the order came from.
    else this.routeGuard.goLastCheckpoint(url, { replaceUrl });
    return false;
  }
}
