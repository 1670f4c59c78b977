import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { LoginGuardService } from '../login-guard.service';
import { ModuleSelectionGuardService } from '../module-selection-guard.service';
import { LoginPageComponent } from './login-page.component';

const routes: Routes = [
  {
    path: '',
    component: LoginPageComponent,
    title: 'crm.login.login-page.login',
    canActivate: [ModuleSelectionGuardService, LoginGuardService],
  },
  {
    path: 'reset',
    loadComponent: () => import('./reset-page.component'),
    title: 'crm.login.forgot-password',
    canActivate: [ModuleSelectionGuardService],
  },
  {
    path: 'register',
    loadComponent: () => import('./register-page.component'),
    title: 'crm.login.register-page.register',
    canActivate: [ModuleSelectionGuardService, LoginGuardService],
    data: { reuse: true, hasForm: true },
  },
  {
    path: 'fill',
    loadComponent: () => import('./fill-profile-page.component'),
    title: 'crm.reward.fill-profile-btn',
    canActivate: [ModuleSelectionGuardService],
    data: { hasForm: true },
  },
];

/** The login of every programme that has none of its own. */
@NgModule({ providers: [childRoutes(routes)] })
export default class KolvexModule {}
