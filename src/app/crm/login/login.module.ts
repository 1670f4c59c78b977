import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { LoginRootComponent } from './login-root.component';

/** A way of signing in for each type of loyalty programme that has its own; the last serves all others. */
const flavours = (): Routes => [
  {
    path: 'quantrel',
    loadChildren: () => import('./quantrel/quantrel.module').then((m) => m.QuantrelModule),
  },
  {
    path: 'norvessa',
    loadChildren: () => import('./norvessa/norvessa.module').then((m) => m.NorvessaModule),
  },
  { path: 'fesko', loadChildren: () => import('./fesko/fesko-login.module').then((m) => m.FeskoLoginModule) },
  {
    path: 'belvanne',
    loadChildren: () => import('./belvanne/belvanne.module').then((m) => m.BelvanneModule),
  },
  { path: 'kolvex', redirectTo: '' },
  { path: '', loadChildren: () => import('./kolvex/kolvex.module').then((m) => m.KolvexModule) },
];

const routes: Routes = [
  { path: 'brand/:brandId', component: LoginRootComponent, children: flavours() },
  { path: 'group/:groupId', component: LoginRootComponent, children: flavours() },
];

@NgModule({ providers: [childRoutes(routes)] })
export class LoginModule {}
