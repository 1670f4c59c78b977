import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { AuthGuardService } from '../shell/auth-guard.service';

const page = { canActivate: [AuthGuardService], title: 'crm.membership.membership-page.reward' };

const routes: Routes = [
  {
    ...page,
    path: '',
    loadComponent: () => import('./reward-page.component'),
  },
  {
    ...page,
    path: 'detail',
    loadComponent: () => import('./reward-detail-page.component'),
  },
];

/** The route that mounts it says whether a member is required. */
@NgModule({ providers: [childRoutes(routes)] })
export default class RewardModule {}
