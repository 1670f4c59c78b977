import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { RouteGuardService } from '../../../core/routing/route-guard.service';
import { CrmHomePageComponent } from './crm-home-page.component';

const routes: Routes = [
  {
    path: '',
    component: CrmHomePageComponent,
    canActivate: [RouteGuardService],
    title: 'ux.nav-bar.home',
    data: { reuse: false, auth: false, entry: true, checkpoint: true, home: true },
  },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class CrmHomeModule {}
