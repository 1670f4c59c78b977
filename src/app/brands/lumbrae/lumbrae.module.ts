import { NgModule, inject } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { childRoutes } from '../../core/routing/child-routes';
import { RoutingService } from '../../core/routing/routing.service';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('./lumbrae-home-page.component'),
  activeColor: 'var(--A)',
  membersOnly: ['rewards', 'stamps'],
  menuPath: 'appside/menu',
  sideMenu: { logo: 'assets/images/lumbrae-side-logo.png' },
  openTab: (url) =>
    url === `/app/ordering/brand/${inject(AppContext).brandId}` &&
    inject(RoutingService).canOpenSdkBrowser({ toBrandDirectory: true }),
});

@NgModule({ providers: [childRoutes(routes)] })
export class LumbraeModule {}
