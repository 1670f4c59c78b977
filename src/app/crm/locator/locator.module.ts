import { NgModule, inject } from '@angular/core';
import { type CanActivateFn, Router, type Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { StoreService } from '../../ui/services/classic/store.service';
import { AuthGuardService } from '../shell/auth-guard.service';

const withStore: CanActivateFn = (_route, { url }) =>
  !!inject(StoreService).currentStore || inject(Router).parseUrl(url.replace('/store-detail', ''));

const title = 'crm.locator.store-locator-page.stores';

const routes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    title,
    canActivate: [AuthGuardService],
    loadComponent: () => import('./store-locator-page.component'),
  },
  {
    path: 'store-detail',
    title,
    canActivate: [AuthGuardService, withStore],
    loadComponent: () => import('./store-detail-page.component'),
  },
];

/** Its mount may give the route data `options`: `LocatorOptions`. */
@NgModule({ providers: [childRoutes(routes)] })
export default class LocatorModule {}
