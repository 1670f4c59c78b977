import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('../tembal/tembal-home-page.component'),
  membersOnly: ['rewards', 'directory'],
  screens: true,
});

@NgModule({ providers: [childRoutes(routes)] })
export class TembalHkModule {}
