import { NgModule } from '@angular/core';
import { Route, RouterModule, Routes, UrlSegment } from '@angular/router';
import { homePageRoutes } from '../../crm/home/app/home-pages.routes';

const forAll = { authGurard: { requireMember: false } };

const memberPages: Routes = [
  {
    path: 'inbox/brand/:brandId',
    data: forAll,
    loadChildren: () => import('../../crm/inbox/inbox.module').then((m) => m.InboxModule),
  },
  {
    path: 'settings/brand/:brandId',
    data: forAll,
    loadChildren: () => import('../../crm/settings/settings.module').then((m) => m.SettingsModule),
  },
];

// No "**" route here: what this brand does not claim goes on to the common modules.
const routes: Routes = [
  { path: 'reorder/brand/:brandId', redirectTo: '/order/brand/:brandId/reorder-page' },
  {
    path: '',
    canMatch: [(_route: Route, segments: UrlSegment[]) => segments.length > 0],
    loadComponent: () => import('./standard-root.component').then((m) => m.StandardRootComponent),
    children: [...memberPages, ...homePageRoutes],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class StandardAppModule {}
