import { NgModule, inject } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { LazyService } from '../core/routing/lazy.service';
import { RouteGuardService } from '../core/routing/route-guard.service';
import { DirectoryService } from './directory.service';

/** A page that can't be the first one of a visit. */
const page = { canActivate: [RouteGuardService] };
const data = { reuse: false, auth: false, entry: false, checkpoint: false };

const routes: Routes = [
  {
    ...page,
    path: 'agreement',
    title: 'directory.pages.agreement-detail-page.title',
    data: { ...data, screen: 'Agreement' },
    loadComponent: () =>
      import('./content/agreement-detail-page.component').then((m) => m.AgreementDetailPageComponent),
  },
  {
    ...page,
    path: 'article',
    title: 'directory.pages.article-detail-page.title',
    data: { ...data, screen: 'Article' },
    loadComponent: () =>
      import('./content/article-detail-page.component').then((m) => m.ArticleDetailPageComponent),
  },
  {
    ...page,
    path: 'ads',
    title: 'crm.news.news-page.news',
    data: { ...data, screen: 'News' },
    loadComponent: () => import('../ui/widgets/news-page.component').then((m) => m.NewsPageComponent),
  },
  {
    path: '**',
    loadComponent: () => import('../ui/widgets/not-yet-page.component').then((m) => m.NotYetPageComponent),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class DirectoryModule {
  constructor() {
    inject(LazyService).setService('DirectoryService', inject(DirectoryService));
  }
}
