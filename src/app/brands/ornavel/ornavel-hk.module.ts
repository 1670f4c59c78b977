import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('../placeholders/placeholder-home-page.component'),
  homeData: { homeMenu: true },
  membersOnly: ['rewards'],
  screens: true,
});

@NgModule({ providers: [childRoutes(routes)] })
export class OrnavelHkModule {}
