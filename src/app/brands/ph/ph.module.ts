import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('./ph-home-page.component'),
  membersOnly: [],
  sideMenu: { logo: 'context', titlesOnly: true, version: true, hostEntry: 'ordering' },
});

@NgModule({ providers: [childRoutes(routes)] })
export class PhModule {}
