import { inject } from '@angular/core';
import { type RedirectFunction, Router, type Routes } from '@angular/router';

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

/** Addresses that guests and other systems still use, and where their pages are. */
export const addressRedirects: Routes = [
  { path: 'store/:storeId', children: [{ path: '**', redirectTo: toOrderPage }] },
  {
    path: 'brand/:brandId/payment/status/:status',
    redirectTo: 'crm/brand/:brandId/payment/status/:status',
  },
  {
    path: 'miniapp/selectmode/brand/:brandId',
    loadChildren: () =>
      import('./ordering/tracking/reorder/start-order.routes').then((m) => m.startOrderRoutes),
  },
  { path: 'miniapp/home/brand/:brandId', redirectTo: 'home/brand/:brandId' },
  { path: 'miniapp/reorder/brand/:brandId', redirectTo: 'order/brand/:brandId/reorder-page' },
  { path: 'miniapp/coupons/brand/:brandId', redirectTo: 'crm/brand/:brandId/reward' },
  { path: 'miniapp/promotion/brand/:brandId', redirectTo: 'crm/brand/:brandId/news' },
  { path: 'miniapp/account/brand/:brandId', redirectTo: 'crm/brand/:brandId/membership' },
  { path: 'miniapp/account-info/brand/:brandId', redirectTo: 'crm/brand/:brandId/membership' },
  { path: 'miniapp/crm/brand/:brandId/membership', redirectTo: 'crm/brand/:brandId/membership' },
];
