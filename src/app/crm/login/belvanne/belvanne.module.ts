import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { LoginGuardService } from '../login-guard.service';
import { BelvanneLoginPageComponent } from './login-page.component';

const routes: Routes = [
  {
    path: '',
    component: BelvanneLoginPageComponent,
    title: 'crm.login.login-page.login',
    canActivate: [LoginGuardService],
  },
  {
    path: 'register',
    loadComponent: () => import('./register-page.component'),
    title: 'crm.login.register-page.register',
    canActivate: [LoginGuardService],
    data: { reuse: true, hasForm: true },
  },
];

/** The login of programmes that go by phone, and reset passwords on a site of their own. */
@NgModule({ providers: [childRoutes(routes)] })
export default class BelvanneModule {}
