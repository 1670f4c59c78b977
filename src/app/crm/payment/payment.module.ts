import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { AuthGuardService } from '../shell/auth-guard.service';

const page = { canActivate: [AuthGuardService], title: 'crm.payment.title' };
const forMembers = { ...page, data: { authGurard: { requireMember: true } } };

const pages = {
  'stripe-creditcard': () => import('./stripe-creditcard.component'),
  'mpgs-creditcard': () => import('./mpgs-creditcard.component'),
  'mpgs-google': () => import('./mpgs-google.component'),
  'mpgs-apple': () => import('./mpgs-apple.component'),
  'eft-alipay': () => import('./eft-payment.component'),
};

const routes: Routes = [
  // A gateway may send the member back into a browser in which they are not signed in.
  {
    ...page,
    path: 'status/:status',
    loadComponent: () => import('./status-page.component'),
  },
  ...Object.entries(pages).map(([path, loadComponent]) => ({ ...forMembers, path, loadComponent })),
];

/** The pages on which the fee of a membership is paid. The membership's own module mounts them too. */
@NgModule({ providers: [childRoutes(routes)] })
export default class PaymentModule {}
