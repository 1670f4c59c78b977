import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { NewsPageComponent } from '../../ui/widgets/news/news-page.component';
import { AuthGuardService } from '../shell/auth-guard.service';

const routes: Routes = [
  {
    path: '',
    component: NewsPageComponent,
    canActivate: [AuthGuardService],
    title: 'crm.news.news-page.news',
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class NewsModule {}
