import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { AuthGuardService } from '../../shell/auth-guard.service';

const routes: Routes = [
  {
    path: '',
    loadComponent: () => import('./stamp-page.component').then((m) => m.StampPageComponent),
    canActivate: [AuthGuardService],
    title: 'crm.stamps.stamp',
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class StampModule {}
