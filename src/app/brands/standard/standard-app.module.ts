import { NgModule } from '@angular/core';
import { Route, RouterModule, Routes, UrlSegment } from '@angular/router';
import { homePageRoutes } from '../../crm/home/app/home-pages.routes';

// No "**" route here: what this brand does not claim goes on to the common modules.
const routes: Routes = [
  {
    path: '',
    canMatch: [(_route: Route, segments: UrlSegment[]) => segments.length > 0],
    loadComponent: () => import('./standard-root.component').then((m) => m.StandardRootComponent),
    children: homePageRoutes,
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class StandardAppModule {}
