import type { Routes } from '@angular/router';
import { AuthGuardService } from '../../shell/auth-guard.service';

/** The route data in which the two store lists differ. */
export interface StoreListLook {
  /** The app's bar in the place of the sub bar. */
  navBar?: boolean;
  keepsDummyStores?: boolean;
  /** The details show the store's logo, its reservation policy and the link to its menu. */
  storeExtras?: boolean;
}

export function storeListRoutes(storeListLook: StoreListLook): Routes {
  const page = { canActivate: [AuthGuardService], title: 'crm.store-list.title', data: { storeListLook } };
  return [
    {
      ...page,
      path: '',
      pathMatch: 'full',
      loadComponent: () => import('./crm-store-list-page.component'),
    },
    {
      ...page,
      path: 'details/:storeId',
      loadComponent: () => import('./crm-store-details-page.component'),
    },
  ];
}
