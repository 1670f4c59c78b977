import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { brandRoutes } from '../shell/brand-routes';
import type { TembalHomeLook } from '../tembal/tembal-home-page.component';

const routes = brandRoutes({
  home: () => import('../tembal/tembal-home-page.component'),
  homeData: {
    texts: {
      greeting: 'app.home-page.tembal.hi',
      youHave: 'app.home-page.tembal.u-hv',
      points: 'app.home-page.tembal.points',
      welcome: 'app.home-page.tembal.welcome-msg',
      join: 'app.home-page.tembal.join-msg',
      joinNow: 'app.home-page.tembal.join-now-btn',
      trending: 'app.home-page.tembal.whats-trending',
    },
    refreshesMember: true,
    showsPopup: true,
    opensAds: true,
  } satisfies TembalHomeLook,
  membersOnly: ['rewards', 'directory'],
  screens: true,
});

@NgModule({ providers: [childRoutes(routes)] })
export class TembalSgAppModule {}
