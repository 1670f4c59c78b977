import { inject } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  NavigationEnd,
  type RedirectFunction,
  Router,
  type Routes,
} from '@angular/router';
import { filter, take } from 'rxjs';
import { DeepLinkService } from './core/platform/deep-link.service';
import { RoutingService } from './core/routing/routing.service';
import { PassItemService } from './ordering/tracking/reorder/pass-item.service';

/** "/store/12/spot/7/key/1/mode/dinein", with any of the parts after the store left out. */
const toOrderPage: RedirectFunction = ({ url, params, queryParams }) => {
  const after = (name: string) => {
    const at = url.findIndex(({ path }) => path === name);
    return at < 0 ? undefined : url[at + 1]?.path;
  };
  const spot = after('spot');
  const mode = after('mode') ?? (spot ? 'byod' : 'pickup');
  return inject(Router).createUrlTree(['/order', 'store', params['storeId'], 'mode', mode], {
    queryParams: { ...queryParams, spot, key: after('key') },
  });
};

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

/** Addresses that guests and other systems still use, and where their pages are. */
export const addressRedirects: Routes = [
  { path: 'store/:storeId', children: [{ path: '**', redirectTo: toOrderPage }] },
  {
    path: 'brand/:brandId/payment/status/:status',
    redirectTo: 'crm/brand/:brandId/payment/status/:status',
  },
  { path: 'miniapp/selectmode/brand/:brandId', canActivate: [startOrder], children: [] },
  { path: 'miniapp/home/brand/:brandId', redirectTo: 'home/brand/:brandId' },
  { path: 'miniapp/reorder/brand/:brandId', redirectTo: 'order/brand/:brandId/reorder-page' },
  { path: 'miniapp/coupons/brand/:brandId', redirectTo: 'crm/brand/:brandId/reward' },
  { path: 'miniapp/promotion/brand/:brandId', redirectTo: 'crm/brand/:brandId/news' },
  { path: 'miniapp/account/brand/:brandId', redirectTo: 'crm/brand/:brandId/membership' },
  { path: 'miniapp/account-info/brand/:brandId', redirectTo: 'crm/brand/:brandId/membership' },
  { path: 'miniapp/crm/brand/:brandId/membership', redirectTo: 'crm/brand/:brandId/membership' },
];
