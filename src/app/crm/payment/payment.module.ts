import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { AuthGuardService } from '../shell/auth-guard.service';

const page = { canActivate: [AuthGuardService], title: 'crm.payment.title' };
const forMembers = { ...page, data: { authGurard: { requireMember: true } } };

const routes: Routes = [
  // A gateway may send the member back into a browser in which they are not signed in.
  {
    ...page,
    path: 'status/:status',
    loadComponent: () => import('./status-page.component').then((m) => m.StatusPageComponent),
  },
  {
    ...forMembers,
    path: 'stripe-creditcard',
    loadComponent: () => import('./stripe-creditcard.component').then((m) => m.CrmStripeCreditcardComponent),
  },
  {
    ...forMembers,
    path: 'mpgs-creditcard',
    loadComponent: () => import('./mpgs-creditcard.component').then((m) => m.CrmMpgsCreditcardComponent),
  },
  {
    ...forMembers,
    path: 'mpgs-google',
    loadComponent: () => import('./mpgs-google.component').then((m) => m.CrmMpgsGoogleComponent),
  },
  {
    ...forMembers,
    path: 'mpgs-apple',
    loadComponent: () => import('./mpgs-apple.component').then((m) => m.CrmMpgsAppleComponent),
  },
  {
    ...forMembers,
    path: 'eft-alipay',
    loadComponent: () => import('./eft-payment.component').then((m) => m.EftPaymentComponent),
  },
];

/** The pages on which the fee of a membership is paid. The membership's own module mounts them too. */
@NgModule({ providers: [childRoutes(routes)] })
export class PaymentModule {}
