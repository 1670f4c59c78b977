import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { LoginGuardService } from '../login-guard.service';
import { FeskoLoginPageComponent } from './login-page.component';

const routes: Routes = [
  {
    path: '',
    component: FeskoLoginPageComponent,
    title: 'crm.login.login-page.login',
    canActivate: [LoginGuardService],
  },
];

/** The login of programmes whose members only name their id. */
@NgModule({ providers: [childRoutes(routes)] })
export default class FeskoLoginModule {}
