import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { AuthGuardService } from '../../shell/auth-guard.service';

const routes: Routes = [
  {
    path: '',
    loadComponent: () => import('./stamp-page.component'),
    canActivate: [AuthGuardService],
    title: 'crm.stamps.stamp',
  },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class StampModule {}
