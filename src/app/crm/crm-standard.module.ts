import { NgModule } from '@angular/core';
import { Route, RouterModule, Routes } from '@angular/router';
import { RouteGuardService } from '../core/routing/route-guard.service';

const news: Omit<Route, 'path'> = {
  loadComponent: () => import('../ui/widgets/news-page.component').then((m) => m.NewsPageComponent),
  canActivate: [RouteGuardService],
  title: 'crm.news.news-page.news',
  data: { reuse: false, auth: false, entry: false, checkpoint: false, screen: 'News' },
};

const routes: Routes = [
  { ...news, path: 'brand/:brandId/news' },
  { ...news, path: 'group/:groupId/news' },
  {
    path: '**',
    loadComponent: () => import('../ui/widgets/not-yet-page.component').then((m) => m.NotYetPageComponent),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CrmStandardModule {}
