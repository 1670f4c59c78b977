import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { LoginGuardService } from '../login-guard.service';
import { NorvessaLoginPageComponent } from './norvessa-login-page.component';

const routes: Routes = [
  {
    path: '',
    component: NorvessaLoginPageComponent,
    title: 'crm.login.login-page.login',
    canActivate: [LoginGuardService],
  },
  {
    path: 'reset',
    loadComponent: () => import('./norvessa-reset-page.component'),
    title: 'crm.login.forgot-password',
    canActivate: [LoginGuardService],
  },
  {
    path: 'register',
    loadComponent: () => import('./norvessa-register-page.component'),
    title: 'crm.login.register-page.register',
    canActivate: [LoginGuardService],
    data: { reuse: true, hasForm: true },
  },
];

/** The login of brands whose members an outside programme keeps. */
@NgModule({ providers: [childRoutes(routes)] })
export default class NorvessaModule {}
