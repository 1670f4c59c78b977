import type { Route, Routes } from '@angular/router';
import { RouteGuardService } from '../core/routing/route-guard.service';
import { DirectoryRootComponent } from './directory-root.component';

type Page = Route['loadComponent'];

const modeAndTime: Page = () => import('./modes/mode-store-selector-page.component');

interface PageOptions {
  title?: string;
  reuse?: boolean;
  /** A click beside it closes nothing. */
  hasForm?: boolean;
  height?: string;
  background?: string;
  containerClass?: string;
}

/** Kept as it is while another page stands on top of it. */
const kept = { reuse: true };
/** A window as high as its content. */
const fitting = { height: 'auto', containerClass: 'ui-fitting' };

/** A page that can't be the first one of a visit. The name of the screen goes to the statistics; a title is a text key. */
function page(
  path: string,
  screen: string,
  loadComponent: Page,
  { title, ...data }: PageOptions = {},
): Route {
  return {
    path,
    title,
    loadComponent,
    canActivate: [RouteGuardService],
    data: { reuse: false, auth: false, entry: false, checkpoint: false, screen, ...data },
  };
}

function sideMenu(path: string, loadComponent: Page): Route {
  return {
    path,
    title: 'buttons.menu',
    loadComponent,
    data: { reuse: false, auth: false, screen: 'SideMenu' },
  };
}

/** Every page can be opened under "directory", "popup" and "side": the prefix only decides the size of the modal. */
export const directoryRoutes: Routes = [
  {
    path: '',
    component: DirectoryRootComponent,
    children: [
      // How, where and when
      page('time-selection', 'TimeSelection', () => import('./time/time-selection-page.component'), kept),
      page('brand/:brandId', 'Directory', modeAndTime, { ...kept, ...fitting }),
      page('court/:courtId', 'Directory', modeAndTime, { ...kept, ...fitting }),
      page('group/:groupId', 'Directory', () => import('./modes/directory-group-page.component'), kept),
      page('store/:storeId', 'Directory', () => import('./modes/mode-selector-page.component'), {
        ...kept,
        ...fitting,
      }),
      page('store', 'Directory', () => import('./modes/store-selector-page.component'), {
        ...kept,
        title: 'directory.pages.store-selector-page.title',
      }),
      page('queue', 'Queue', () => import('./modes/queue-page.component')),

      // Stores
      page('store-list', 'Directory', () => import('./store-list/store-list-selector-page.component'), kept),

      // Addresses
      page('delivery/add-address', 'AddAddress', () => import('./address/address-flow-page.component'), {
        ...kept,
        hasForm: true,
      }),
      page(
        'delivery/address-confirmation',
        'AddressConfirmation',
        () => import('./address/delivery-address-confirm-page.component'),
        kept,
      ),

      // Side menus
      sideMenu('menu', () =>
        import('./side-menu/side-menu-page.component').then((m) => m.SideMenuPageComponent),
      ),
      sideMenu('side-menu', () =>
        import('./side-menu/side-menu-page.component').then((m) => m.VallescaSideMenuPageComponent),
      ),

      // Hotels
      page(
        'hotel-room-checkout',
        'HotelRoomCheckoutInput',
        () => import('./hotel/hotel-room-checkout-page.component'),
        kept,
      ),
      page(
        'hotel-room-checkout-confirm',
        'HotelRoomCheckoutConfirm',
        () => import('./hotel/hotel-room-checkout-confirm-page.component'),
      ),
      page(
        'hotel-room-dining-auth',
        'HotelRoomDiningAuth',
        () => import('./hotel/hotel-room-dining-auth-page.component'),
      ),

      // Content
      page(
        'agreement',
        'Agreement',
        () => import('./content/agreement-detail-page.component'),
        // It may stand above the form that it belongs to.
        { title: 'directory.pages.agreement-detail-page.title', hasForm: true },
      ),
      page('article', 'Article', () => import('./content/article-detail-page.component'), {
        ...fitting,
        title: 'directory.pages.article-detail-page.title',
      }),
      page('ads', 'News', () => import('../ui/widgets/news/news-page.component'), {
        title: 'crm.news.news-page.news',
      }),
      page('ad', 'AdDetail', () => import('./content/ad-detail-page.component'), fitting),
      page('popup', 'PopupAd', () => import('./content/popup-page.component'), {
        background: 'transparent',
        containerClass: 'shadow-none!',
      }),
      page('terms', 'TC', () => import('./content/notice-pages').then((m) => m.TermsPageComponent)),
      page('warning', 'Warning', () => import('./content/notice-pages').then((m) => m.WarningPageComponent)),
      page('qr-code-scanner', 'QRScanner', () => import('./content/qr-code-scanner.component')),
      page('sylvo-details', 'SylvoDetails', () => import('./content/sylvo-details-page.component'), {
        ...kept,
        containerClass: 'sylvo-container',
      }),
      page('app-link', 'AppLinkPage', () => import('./content/app-link-page.component'), kept),
    ],
  },
];
