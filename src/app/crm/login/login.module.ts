import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { LoginRootComponent } from './login-root.component';

/** A way of signing in for each type of loyalty programme that has its own; the last serves all others. */
const flavours = (): Routes => [
  {
    path: 'quantrel',
    loadChildren: () => import('./quantrel/quantrel.module'),
  },
  {
    path: 'norvessa',
    loadChildren: () => import('./norvessa/norvessa.module'),
  },
  { path: 'fesko', loadChildren: () => import('./fesko/fesko-login.module') },
  {
    path: 'belvanne',
    loadChildren: () => import('./belvanne/belvanne.module'),
  },
  { path: 'kolvex', redirectTo: '' },
  { path: '', loadChildren: () => import('./kolvex/kolvex.module') },
];

const routes: Routes = [
  { path: 'brand/:brandId', component: LoginRootComponent, children: flavours() },
  { path: 'group/:groupId', component: LoginRootComponent, children: flavours() },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class LoginModule {}
