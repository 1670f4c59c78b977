import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('./standard-home-page.component'),
  membersOnly: ['stamps'],
  screens: true,
});

@NgModule({ providers: [childRoutes(routes)] })
export class StandardAppModule {}
