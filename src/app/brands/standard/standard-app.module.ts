import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('./standard-home-page.component').then((m) => m.StandardHomePageComponent),
  membersOnly: ['stamps'],
  screens: true,
});

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class StandardAppModule {}
