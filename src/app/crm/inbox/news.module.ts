/*
 * Sets a single route, the news page at the empty path behind the guard. The page is imported
 * directly and so loads together with this module.
 */
import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../core/routing/child-routes';
import NewsPageComponent from '../../ui/widgets/news/news-page.component';
import { AuthGuardService } from '../shell/auth-guard.service';

const routes: Routes = [
  {
    path: '',
    component: NewsPageComponent,
    canActivate: [AuthGuardService],
    title: 'crm.news.news-page.news',
  },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class NewsModule {}
