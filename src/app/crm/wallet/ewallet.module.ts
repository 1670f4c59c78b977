import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { AuthGuardService } from '../shell/auth-guard.service';
import { CrmRootComponent } from '../shell/crm-root.component';

const page = {
  canActivate: [AuthGuardService],
  data: { reuse: false },
  title: 'crm.ewallet.ewallet-top-up-page.title',
};

const checkout = () => import('./ewallet-checkout-page.component');
const status = () => import('./ewallet-top-up-status-page.component');

const pages: Routes = [
  {
    ...page,
    path: 'details',
    title: 'crm.ewallet.ewallet-detail-page.title',
    loadComponent: () => import('./ewallet-detail-page.component'),
  },
  {
    ...page,
    path: 'top-up',
    data: { reuse: true },
    loadComponent: () => import('./ewallet-top-up-page.component'),
  },
  {
    ...page,
    path: 'top-up-checkout',
    title: 'crm.ewallet.ewallet-checkout-page.title',
    // Who has paid must not wait for the next page, or be left with a button that pays.
    loadComponent: () => Promise.all([checkout(), status()]).then(([page]) => page),
  },
  { ...page, path: 'top-up-status', loadComponent: status },
];

@NgModule({ providers: [childRoutes([{ path: '', component: CrmRootComponent, children: pages }])] })
export default class EwalletModule {}
