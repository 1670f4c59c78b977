import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../core/routing/child-routes';
import { RouteGuardService } from '../core/routing/route-guard.service';
import { VerifyPageComponent } from './login/verify/verify-page.component';

const routes: Routes = [
  {
    path: '',
    component: VerifyPageComponent,
    canActivate: [RouteGuardService],
    data: { reuse: false, auth: false, entry: true, checkpoint: false, preloader: true },
  },
];

/** Where a partner's login sends the browser back to. */
@NgModule({ providers: [childRoutes(routes)] })
export class VerifyModule {}
