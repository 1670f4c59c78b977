import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { courtGuard } from '../../core/routing/court.guard';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { ScanDialogModule } from '../../ui/widgets/scan-dialog/scan-dialog.module';
import { BrandPageComponent } from './web/brand-page.component';
import { CourtPageComponent } from './web/court-page.component';
import { HomeRootComponent } from './web/home-root.component';
import { StorePageComponent } from './web/store-page.component';

const data = { reuse: true, auth: false, entry: true, checkpoint: true, screen: 'Home' };
const page = { canActivate: [RouteGuardService], title: 'ux.action.home', data };
const home = { ...page, data: { ...data, home: true } };

/** The pages that visits start with come with this file: one request less before they show. */
const routes: Routes = [
  {
    path: '',
    component: HomeRootComponent,
    canActivateChild: [courtGuard],
    children: [
      { path: 'brand/:brandId', component: BrandPageComponent, ...home },
      { path: 'store/:storeId', component: StorePageComponent, ...home },
      { path: 'court/:courtId', component: CourtPageComponent, ...home },
      {
        path: 'group/:groupId',
        loadComponent: () => import('./web/group-home-page.component'),
        ...page,
      },
    ],
  },
];

@NgModule({ imports: [ScanDialogModule], providers: [childRoutes(routes)] })
export class HomeModule {}
