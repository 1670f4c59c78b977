import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { AuthGuardService } from '../shell/auth-guard.service';

const page = { canActivate: [AuthGuardService], title: 'crm.inbox.inbox-page.inbox' };

const routes: Routes = [
  {
    ...page,
    path: '',
    loadComponent: () => import('./inbox-page.component').then((m) => m.InboxPageComponent),
    data: { modal: true, height: '900px', width: '900px' },
  },
  {
    ...page,
    path: ':type/:msgId',
    loadComponent: () => import('./inbox-detail-page.component').then((m) => m.InboxDetailPageComponent),
  },
];

@NgModule({ providers: [childRoutes(routes)] })
export class InboxModule {}
