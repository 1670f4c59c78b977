import { NgModule } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { DialogService } from '../../core/dialog/dialog.service';
import { childRoutes } from '../../core/routing/child-routes';
import { LazyDialogService } from '../../ordering/dialog/lazy-dialog.service';
import PaymentModule from '../payment/payment.module';
import { AuthGuardService } from '../shell/auth-guard.service';

const deleteAccount: Route = {
  title: 'crm.membership.delete-account-page.title',
  loadComponent: () => import('./delete/delete-account-page.component'),
};

const pages: Routes = [
  {
    path: '',
    pathMatch: 'full',
    title: 'crm.membership.membership-page.member-profile',
    loadComponent: () => import('./membership-page.component'),
  },
  {
    path: 'edit',
    title: 'crm.membership.edit-profile.edit-profile',
    loadComponent: () => import('./profile/edit-profile-page.component'),
    data: { hasForm: true },
  },
  {
    path: 'referral',
    title: 'crm.membership.referral-page.referral',
    loadComponent: () => import('./referral-page.component'),
  },
  {
    path: 'purchase',
    pathMatch: 'full',
    title: 'crm.membership.purchase-membership-page.purchase-membership',
    loadComponent: () => import('./purchase/purchase-membership-page.component'),
  },
  {
    path: 'purchase/checkout/:tierId',
    title: 'crm.membership.purchase-membership-page.purchase-membership',
    loadComponent: () => import('./purchase/purchase-membership-payment-page.component'),
  },
  { path: 'delete', ...deleteAccount },
  { path: 'dialogs/verify-delete', ...deleteAccount },
];

/** The member's own pages. The route that mounts them tells the guard whom to let in. */
@NgModule({
  imports: [PaymentModule],
  providers: [
    childRoutes(pages.map((page) => ({ ...page, canActivate: [AuthGuardService] }))),
    { provide: DialogService, useExisting: LazyDialogService },
  ],
})
export default class MembershipModule {}
