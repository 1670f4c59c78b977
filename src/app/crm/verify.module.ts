import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { RouteGuardService } from '../core/routing/route-guard.service';
import { VerifyPageComponent } from './login/verify/verify-page.component';

const routes: Routes = [
  {
    path: '',
    component: VerifyPageComponent,
    canActivate: [RouteGuardService],
    data: { reuse: false, auth: false, entry: true, checkpoint: false, preloader: true },
  },
];

/** Where a partner's login sends the browser back to. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class VerifyModule {}
