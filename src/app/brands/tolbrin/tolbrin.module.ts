import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { brandRoutes } from '../shell/brand-routes';
import type { StandardHomeLook } from '../standard/standard-home-page.component';

const routes = brandRoutes({
  home: () => import('../standard/standard-home-page.component'),
  homeData: { bannerDots: true, newsAlways: true, newsDivider: true } satisfies StandardHomeLook,
  activeColor: 'var(--A)',
  membersOnly: ['rewards'],
});

@NgModule({ providers: [childRoutes(routes)] })
export class TolbrinModule {}
