import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { AuthGuardService } from '../shell/auth-guard.service';
import { CrmRootComponent } from '../shell/crm-root.component';

const page = {
  canActivate: [AuthGuardService],
  data: { reuse: false },
  title: 'crm.ewallet.ewallet-top-up-page.title',
};

const pages: Routes = [
  {
    ...page,
    path: 'details',
    title: 'crm.ewallet.ewallet-detail-page.title',
    loadComponent: () => import('./ewallet-detail-page.component').then((m) => m.EwalletDetailPageComponent),
  },
  {
    ...page,
    path: 'top-up',
    data: { reuse: true },
    loadComponent: () => import('./ewallet-top-up-page.component').then((m) => m.EwalletTopUpPageComponent),
  },
  {
    ...page,
    path: 'top-up-checkout',
    title: 'crm.ewallet.ewallet-checkout-page.title',
    loadComponent: () =>
      import('./ewallet-checkout-page.component').then((m) => m.EwalletCheckoutPageComponent),
  },
  {
    ...page,
    path: 'top-up-status',
    loadComponent: () =>
      import('./ewallet-top-up-status-page.component').then((m) => m.EwalletTopUpStatusPageComponent),
  },
];

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: CrmRootComponent, children: pages }])] })
export class EwalletModule {}
