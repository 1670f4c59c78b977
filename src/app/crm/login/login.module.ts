import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { LoginGuardService } from './login-guard.service';
import { LoginRootComponent } from './login-root.component';

const notYet = (): Routes => [
  {
    path: '**',
    loadComponent: () => import('../../ui/widgets/not-yet-page.component').then((m) => m.NotYetPageComponent),
    canActivate: [LoginGuardService],
  },
];

/** A way of signing in for each type of loyalty programme that has its own; the last serves all others. */
const flavours = (): Routes => [
  { path: 'quantrel', loadChildren: notYet },

  {
    path: 'norvessa',
    loadChildren: () => import('./norvessa/norvessa.module').then((m) => m.NorvessaModule),
  },

  { path: 'fesko', loadChildren: notYet },

  { path: 'belvanne', loadChildren: notYet },

  { path: 'kolvex', redirectTo: '' },
  { path: '', loadChildren: () => import('./kolvex/kolvex.module').then((m) => m.KolvexModule) },
];

const routes: Routes = [
  { path: 'brand/:brandId', component: LoginRootComponent, children: flavours() },
  { path: 'group/:groupId', component: LoginRootComponent, children: flavours() },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class LoginModule {}
