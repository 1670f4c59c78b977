import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { RouteGuardService } from '../../../core/routing/route-guard.service';
import { CrmHomePageComponent } from './crm-home-page.component';

const routes: Routes = [
  {
    path: '',
    component: CrmHomePageComponent,
    canActivate: [RouteGuardService],
    title: 'ux.nav-bar.home',
    data: { reuse: false, auth: false, entry: true, checkpoint: true, home: true },
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CrmHomeModule {}
