import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { RouteGuardService } from '../core/routing/route-guard.service';

const modal = {
  canActivate: [RouteGuardService],
  data: { reuse: true, auth: false, entry: false, checkpoint: false },
};

const routes: Routes = [
  {
    path: 'module/store/:storeId',
    loadComponent: () => import('./module-page.component').then((m) => m.ModulePageComponent),
    canActivate: [RouteGuardService],
    data: { reuse: false, auth: false, entry: true, checkpoint: true, screen: 'ModuleTest' },
  },
  {
    path: 'dialog/aux1',
    loadComponent: () => import('./aux1-page.component').then((m) => m.Aux1PageComponent),
    ...modal,
  },
  {
    path: 'dialog/aux2',
    loadComponent: () => import('./aux2-page.component').then((m) => m.Aux2PageComponent),
    ...modal,
  },
  {
    path: '**',
    loadComponent: () => import('../ui/widgets/not-yet-page.component').then((m) => m.NotYetPageComponent),
  },
];

/** Pages on which developers try parts of the app by hand. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class TestModule {}
