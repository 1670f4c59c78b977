import { inject } from '@angular/core';
import { type ActivatedRouteSnapshot, NavigationEnd, Router, type Routes } from '@angular/router';
import { filter, take } from 'rxjs';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { PassItemService } from './pass-item.service';

/** A mini-program's order tab starts an order above the page in view; as the first address of a visit, above the home page. */
function startOrder({ params }: ActivatedRouteSnapshot): boolean {
  const [router, routing] = [inject(Router), inject(RoutingService)];
  const [passed, links] = [inject(PassItemService), inject(DeepLinkService)];
  if (passed.order) links.addPendingOrder(passed.order, false);
  if (passed.orderItemData) links.addPendingOrderItem(passed.orderItemData, false);
  passed.order = passed.orderItemData = undefined;
  const start = () => routing.orderNowHandle({ brandId: params['brandId'], miniapp: true });
  if (router.navigated) start();
  else {
    const isOpen = filter((event) => event instanceof NavigationEnd);
    router.events.pipe(isOpen, take(1)).subscribe(() => setTimeout(start));
    routing.goHome();
  }
  return false;
}

export const startOrderRoutes: Routes = [{ path: '', canActivate: [startOrder], children: [] }];
