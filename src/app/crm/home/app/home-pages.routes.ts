import type { Route, Routes } from '@angular/router';
import { RouteGuardService } from '../../../core/routing/route-guard.service';

const page = (name: string, title: string, reuse: boolean, loadComponent: Route['loadComponent']): Route => ({
  path: `${name}/brand/:brandId`,
  title,
  loadComponent,
  canActivate: [RouteGuardService],
  data: { reuse, auth: false, entry: true },
});

/** The pages that every brand app has below its tab bar. */
export const homePageRoutes: Routes = [
  page('news', 'app.news-page.news', true, () =>
    import('./home-news-page.component').then((m) => m.HomeNewsPageComponent),
  ),
  page('ordering', 'app.ordering-page.ordering', true, () =>
    import('./home-ordering-page.component').then((m) => m.HomeOrderingPageComponent),
  ),
  page('directory', 'store.directory.title', true, () =>
    import('./home-store-list-page.component').then((m) => m.HomeStoreListPageComponent),
  ),
  // A page that is kept would keep the camera running.
  page('qr-scanner', 'app.qr-scanner-page.title', false, () =>
    import('./home-qr-scanner-page.component').then((m) => m.HomeQrScannerPageComponent),
  ),
];
