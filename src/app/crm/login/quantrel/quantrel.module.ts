import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { LoginGuardService } from '../login-guard.service';
import { QuantrelLoginPageComponent } from './login-page.component';

const canActivate = [LoginGuardService];

const routes: Routes = [
  { path: '', component: QuantrelLoginPageComponent, title: 'crm.login.login-page.login', canActivate },
  {
    path: 'reset',
    loadComponent: () => import('./reset-page.component'),
    title: 'crm.login.forgot-password',
    canActivate,
  },
  {
    path: 'register',
    loadComponent: () => import('./register-page.component'),
    title: 'crm.login.register-page.register',
    canActivate,
    data: { reuse: true, hasForm: true },
  },
  {
    path: 'bind',
    loadComponent: () => import('./bind-page.component'),
    title: 'crm.login.login-page.bind-card',
    canActivate,
  },
];

/** The login of programmes with member cards. */
@NgModule({ providers: [childRoutes(routes)] })
export default class QuantrelModule {}
