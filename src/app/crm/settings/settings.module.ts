import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { AuthGuardService } from '../shell/auth-guard.service';

const page = { canActivate: [AuthGuardService], title: 'crm.settings.setting' };
const info = () => import('./settings-info.component');

const routes: Routes = [
  {
    ...page,
    path: '',
    pathMatch: 'full',
    loadComponent: () => import('./settings-home.component'),
  },
  { ...page, path: 'about-us', loadComponent: info },
  { ...page, path: 'terms-of-use', loadComponent: info },
  { ...page, path: 'privacy-policy', loadComponent: info },
  {
    ...page,
    path: 'contact-us',
    title: 'crm.settings.settings-contact-form.contact-us',
    loadComponent: () => import('./settings-contact-form.component'),
  },
  { ...page, path: 'info/:type/:trigger', loadComponent: info },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class SettingsModule {}
