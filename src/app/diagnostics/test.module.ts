/*
 * Declares the lazily loaded routes of the test pages and registers them through childRoutes. One
 * helper gives each page the route guard and a set of default data, which a page can override with
 * a preset or extend with a screen name. The pages are children of the root component, whose
 * outlet shows them, and the adhoc page has a second, longer path with a frame of its own.
 */
import { NgModule } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { childRoutes } from '../core/routing/child-routes';
import { RouteGuardService } from '../core/routing/route-guard.service';
import { TestRootComponent } from './test-root.component';

export { playerFactory } from './animation/player';

/**
 * The page's own data is spread last and so wins over the defaults. A page without any keeps reuse
 * false and checkpoint true; a key that the defaults lack, such as screen, is simply added.
 */
const page = (path: string, loadComponent: Route['loadComponent'], data = {}): Route => ({
  path,
  loadComponent,
  canActivate: [RouteGuardService],
  data: { reuse: false, auth: false, entry: true, checkpoint: true, ...data },
});
/**
 * Changes the checkpoint alone; entry stays true and reuse stays false.
 */
const passing = { checkpoint: false };
/**
 * Turns round each default except auth, which stays false.
 */
const modal = { reuse: true, entry: false, checkpoint: false };
/**
 * Used by two routes, which therefore load the same component class.
 */
const adhocPage = () => import('./navigation/test-page.component').then((m) => m.TestPageComponent);

// prettier-ignore
const pages: Routes = [
  page('module/store/:storeId', () => import('./module-page.component').then((m) => m.ModulePageComponent), { screen: 'ModuleTest' }),
  page('adhoc/store/:storeId', adhocPage),
  page('abtest/store/:storeId', () => import('./shell/abtest-page.component').then((m) => m.AbtestPageComponent)),
  page('access/store/:storeId', () => import('./shell/access-page.component').then((m) => m.AccessPageComponent)),
  page('embed/store/:storeId', () => import('./navigation/embed-page.component').then((m) => m.EmbedPageComponent)),
  page('layout', () => import('./look/layout-page.component').then((m) => m.LayoutPageComponent)),
  page('blank', () => import('./navigation/blank-page.component').then((m) => m.BlankPageComponent)),
  page('setting/store/:storeId', () => import('./look/setting-page.component').then((m) => m.SettingPageComponent)),
  page('font/store/:storeId', () => import('./look/font-page.component').then((m) => m.FontPageComponent)),
  page('theme/store/:storeId', () => import('./look/theme-page.component').then((m) => m.ThemePageComponent)),
  page('tokens/store/:storeId', () => import('./look/tokens-page.component').then((m) => m.TokensPageComponent)),
  page('deeplink/store/:storeId', () => import('./navigation/deeplink-page.component').then((m) => m.DeeplinkPageComponent)),
  page('image', () => import('./look/image-page.component').then((m) => m.ImagePageComponent)),
  page('swiper', () => import('./look/swiper-page.component').then((m) => m.SwiperPageComponent)),
  page('pwa/brand/:brandId', () => import('./shell/pwa-page.component').then((m) => m.PwaPageComponent)),
  page('context/store/:storeId', () => import('./navigation/context-page.component').then((m) => m.ContextPageComponent), passing),
  page('search/store/:storeId', () => import('./other/search-page.component').then((m) => m.SearchPageComponent), passing),
  page('chat/store/:storeId', () => import('./other/chat-page.component').then((m) => m.ChatPageComponent), passing),
  page('kiosk/store/:storeId', () => import('./shell/kiosk-page.component').then((m) => m.KioskPageComponent), { screen: 'KioskTest' }),
  page('app/store/:storeId', () => import('./shell/app-test-page.component').then((m) => m.AppTestPageComponent), { screen: 'AppTest' }),
  page('miniapp/store/:storeId', () => import('./shell/miniapp-page.component').then((m) => m.MiniappPageComponent), { screen: 'MiniAppTest' }),
  page('dialog/aux1', () => import('./navigation/aux1-page.component').then((m) => m.Aux1PageComponent), modal),
  page('dialog/aux2', () => import('./navigation/aux2-page.component').then((m) => m.Aux2PageComponent), modal),
  page('fingerprint/store/:storeId', () => import('./other/fingerprint-page.component').then((m) => m.FingerprintPageComponent)),
  page('animation-tabbar/store/:storeId', () => import('./animation/animation-tabbar-test-page.component').then((m) => m.AnimationTabbarTestPageComponent)),
  page('test-component/store/:storeId', () => import('./design/component-test-page.component').then((m) => m.ComponentTestPageComponent)),
];

/**
 * The empty path takes up no segment, so "adhoc/store/7" is looked up directly among the children.
 * canMatch sees the route's own segments too: "adhoc2/store/7" has three and is refused, while
 * "adhoc2/store/7/test" has four and goes on to the child. After a refusal the router tries
 * whatever routes follow, as if this one were not there.
 */
const routes: Routes = [
  { path: '', component: TestRootComponent, children: pages },
  {
    path: 'adhoc2/store/:storeId',
    component: TestRootComponent,
    // The parent alone would show an empty frame.
    canMatch: [(_, rest) => rest.length > 3],
    children: [page('test', adhocPage)],
  },
];

/** Pages on which developers try parts of the app by hand. */
@NgModule({ providers: [childRoutes(routes)] })
export class TestModule {}
