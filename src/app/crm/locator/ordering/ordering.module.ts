import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { AuthGuardService } from '../../shell/auth-guard.service';
import { OrderingMemberGuard } from './ordering-member.guard';

const page = { canActivate: [OrderingMemberGuard], title: 'crm.ordering.ordering' };

const routes: Routes = [
  {
    ...page,
    path: '',
    pathMatch: 'full',
    loadComponent: () => import('./crm-ordering-page.component'),
  },
  {
    ...page,
    path: 'dinein',
    loadComponent: () => import('./dinein-scan-page.component'),
  },
  {
    ...page,
    path: 'byod',
    loadComponent: () => import('./byod-page.component'),
  },
  {
    path: 'history',
    title: 'crm.ordering.order-history-page.order-history',
    canActivate: [AuthGuardService],
    loadComponent: () => import('./order-history-page.component'),
  },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class OrderingModule {}
