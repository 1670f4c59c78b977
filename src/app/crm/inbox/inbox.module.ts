/*
 * Sets the inbox's routes: the list at the empty path and one entry below it, each page loaded
 * when first needed.
 */
import { NgModule } from '@angular/core';
import type { Route, Routes, UrlSegment } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import { AuthGuardService } from '../shell/auth-guard.service';

const page = { canActivate: [AuthGuardService], title: 'crm.inbox.inbox-page.inbox' };
const entry = {
  ...page,
  path: ':type/:msgId',
  loadComponent: () => import('./inbox-detail-page.component'),
};

/**
 * The order counts: `notice/5` stops at the first entry route, while `message/5` fails its
 * `canMatch` and falls through to the one that carries `requireMember`.
 */
const routes: Routes = [
  {
    ...page,
    path: '',
    loadComponent: () => import('./inbox-page.component'),
    data: { modal: true, height: '900px', width: '900px' },
  },
  // Notices are for all, whatever else is in the inbox for one member.
  { ...entry, canMatch: [(_route: Route, [type]: UrlSegment[]) => type.path === 'notice'] },
  { ...entry, data: { authGurard: { requireMember: true } } },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class InboxModule {}
