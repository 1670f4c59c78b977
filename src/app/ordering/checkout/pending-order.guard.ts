import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { OrderContext } from '../../core/context/order-context';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { RoutingService } from '../../core/routing/routing.service';

/** Lets guests see a pending order only while there is one that still has to be paid. */
@Injectable({ providedIn: 'root' })
export class PendingOrderGuard implements CanActivate {
  private readonly orderContext = inject(OrderContext);
  private readonly routeGuard = inject(RouteGuardService);
  private readonly routingService = inject(RoutingService);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    console.log('PendingOrderGuard');
    const { responsePostedOrderJson, storeId, mode } = this.orderContext;
    if (responsePostedOrderJson) return true;
    if (storeId && mode) this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`);
    // After a reload: the last checkpoint is the menu that the order came from.
    else this.routeGuard.goLastCheckpoint(url);
    return false;
  }
}
