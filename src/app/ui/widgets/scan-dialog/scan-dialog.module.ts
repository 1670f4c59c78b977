/*
 * Declares the route `scan` behind the route guard and offers it to importing modules as a child
 * route.
 */
import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { RouteGuardService } from '../../../core/routing/route-guard.service';

export const scanRoutes: Routes = [
  {
    path: 'scan',
    // The dynamic import keeps the page and its camera services out of this module's own static
    // imports; they are asked for when the route is opened.
    loadComponent: () => import('./scan-dialog.component').then((m) => m.ScanDialogComponent),
    canActivate: [RouteGuardService],
    data: { reuse: false, auth: false, entry: false, checkpoint: false, screen: 'ScanQR' },
  },
];

/** Gives the module that imports it the child route `scan`. */
@NgModule({ providers: [childRoutes(scanRoutes)] })
export class ScanDialogModule {}
