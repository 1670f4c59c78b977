import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { DirectoryPageComponent } from './directory-page.component';

const routes: Routes = [
  {
    path: '',
    component: DirectoryPageComponent,
    canActivate: [RouteGuardService],
    title: 'store.directory.title',
    data: { reuse: false, auth: false, entry: true, checkpoint: true, replaceUrl: false },
  },
];

@NgModule({ providers: [childRoutes(routes)] })
class CrmDirectoryModule {}

export { CrmDirectoryModule as DirectoryModule };
