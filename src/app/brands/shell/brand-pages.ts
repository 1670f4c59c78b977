import type { Route } from '@angular/router';

export type PageLoader = Pick<Route, 'loadComponent' | 'loadChildren'>;

interface BrandPage extends PageLoader, Pick<Route, 'title' | 'data'> {
  /** Its name in the statistics. */
  screen?: string;
}

export const navbarConfig = { user: false, language: false, menuPath: 'appside/menu' };

/** The pages that every brand app has beside its home, each at `<name>/brand/:brandId`. */
export const brandPages = {
  ordering: {
    screen: 'ModeSelect',
    title: 'app.ordering-page.ordering',
    loadComponent: () => import('../../crm/home/app/home-ordering-page.component'),
  },

  reorder: {
    screen: 'ReOrder',
    title: 'app.tabs.order-history',
    loadComponent: () => import('../../ordering/tracking/reorder/reorder-page.component'),
  },

  membership: {
    loadChildren: () => import('../../crm/membership/membership.module'),
  },

  directory: {
    title: 'store.directory.title',
    data: { navbarConfig: { ...navbarConfig, menu: true } },
    loadComponent: () => import('../../crm/home/app/home-store-list-page.component'),
  },

  stores: {
    screen: 'StoreList',
    loadChildren: () => import('../../crm/locator/store-list/store-list.module'),
  },

  news: {
    screen: 'News',
    title: 'app.news-page.news',
    loadComponent: () => import('../../crm/home/app/home-news-page.component'),
  },

  rewards: {
    screen: 'Rewards',
    loadChildren: () => import('../../crm/rewards/reward.module'),
  },

  stamps: {
    screen: 'Stamps',
    loadChildren: () => import('../../crm/rewards/stamps/stamp.module'),
  },

  inbox: {
    screen: 'Inbox',
    loadChildren: () => import('../../crm/inbox/inbox.module'),
  },

  settings: {
    screen: 'Settings',
    loadChildren: () => import('../../crm/settings/settings.module'),
  },

  'qr-scanner': {
    screen: 'MemberQR',
    title: 'app.qr-scanner-page.title',
    // A page that is kept would keep the camera running.
    data: { reuse: false },
    loadComponent: () => import('../../crm/home/app/home-qr-scanner-page.component'),
  },
} satisfies Record<string, BrandPage>;

export type BrandPageName = keyof typeof brandPages;

export function brandPageList(): [BrandPageName, BrandPage][] {
  return Object.entries(brandPages) as [BrandPageName, BrandPage][];
}
