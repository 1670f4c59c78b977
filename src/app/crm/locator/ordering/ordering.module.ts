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
    loadComponent: () => import('./crm-ordering-page.component').then((m) => m.CrmOrderingPageComponent),
  },
  {
    ...page,
    path: 'dinein',
    loadComponent: () => import('./dinein-scan-page.component').then((m) => m.DineinScanPageComponent),
  },
  {
    ...page,
    path: 'byod',
    loadComponent: () => import('./byod-page.component').then((m) => m.ByodPageComponent),
  },
  {
    path: 'history',
    title: 'crm.ordering.order-history-page.order-history',
    canActivate: [AuthGuardService],
    loadComponent: () => import('./order-history-page.component').then((m) => m.OrderHistoryPageComponent),
  },
];

@NgModule({ providers: [childRoutes(routes)] })
export class OrderingModule {}
