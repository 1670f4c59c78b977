import { Injector, NgModule, inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../core/routing/child-routes';
import { LazyService } from '../core/routing/lazy.service';
import { NavParams } from '../core/routing/nav-params';
import { CrmRootComponent } from './shell/crm-root.component';
import { forwardToLogin } from './shell/forward-to-login';

/** For `AuthGuardService`, which the pages of a feature attach. `authGurard` is spelt as it reads it. */
const forMembers = { authGurard: { requireMember: true } };
const forAll = { authGurard: { requireMember: false } };

/** The features of a brand, a row each. */
const features = (): Routes => [
  {
    path: 'welcome',
    data: forAll,
    loadChildren: () => import('./home/member/welcome.module'),
  },

  {
    path: 'home',
    data: forMembers,
    loadChildren: () => import('./home/member/crm-home.module'),
  },

  {
    path: 'inbox',
    data: forAll,
    loadChildren: () => import('./inbox/inbox.module'),
  },

  {
    path: 'membership',
    data: forMembers,
    loadChildren: () => import('./membership/membership.module'),
  },

  {
    path: 'webview',
    data: forAll,
    loadComponent: () => import('./membership/webview-page.component'),
    title: 'crm.membership.membership-page.member-privileges',
  },

  {
    path: 'ewallet',
    data: forMembers,
    loadChildren: () => import('./wallet/ewallet.module'),
  },

  { path: 'news', data: forAll, loadChildren: () => import('./inbox/news.module') },

  {
    path: 'locator',
    data: forAll,
    loadChildren: () => import('./locator/locator.module'),
  },

  {
    path: 'store-list',
    data: forAll,
    loadChildren: () => import('./locator/store-list/store-list.module'),
  },

  {
    path: 'reward',
    data: forMembers,
    loadChildren: () => import('./rewards/reward.module'),
  },

  {
    path: 'settings',
    data: forAll,
    loadChildren: () => import('./settings/settings.module'),
  },

  {
    path: 'ordering',
    data: forAll,
    loadChildren: () => import('./locator/ordering/ordering.module'),
  },

  { path: 'payment', loadChildren: () => import('./payment/payment.module') },

  {
    path: 'stamp',
    data: forMembers,
    loadChildren: () => import('./rewards/stamps/stamp.module'),
  },

  {
    path: 'directory',
    data: forAll,
    loadChildren: () => import('./directory/crm-directory.module').then((m) => m.DirectoryModule),
  },

  { path: 'login', children: [{ path: '**', canActivate: [forwardToLogin], children: [] }] },
];

const brandOnly = ['webview', 'store-list', 'directory'];

const routes: Routes = [
  {
    path: 'brand/:brandId',
    component: CrmRootComponent,
    children: [{ path: '', pathMatch: 'full', redirectTo: 'home' }, ...features()],
  },
  {
    path: 'group/:groupId',
    component: CrmRootComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'welcome' },
      ...features().filter(({ path = '' }) => !brandOnly.includes(path)),
    ],
  },
];

/** The member pages. A brand's own module extends this one and puts its routes in front of `routes`. */
@NgModule({
  providers: [childRoutes(routes), { provide: NavParams, useFactory: () => new NavParams() }],
})
export class CrmStandardModule {
  static readonly routes = routes;

  constructor() {
    const [roles, injector] = [inject(LazyService), inject(Injector)];
    // It brings the ordering engine along, which no member page waits for.
    import('../engine/flow/deep-link-manager').then(
      ({ DeepLinkManager }) => roles.setService('DeepLinkManager', injector.get(DeepLinkManager)),
      (error: unknown) => console.warn('The actions of links wait for the menu', error),
    );
  }
}
