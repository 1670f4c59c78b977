import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../core/routing/child-routes';

const routes: Routes = [
  { path: 'verify', loadChildren: () => import('./verify.module').then((m) => m.VerifyModule) },
  { path: 'login', loadChildren: () => import('./login/login.module') },
];

@NgModule({ providers: [childRoutes(routes)] })
export class AuthModule {}
