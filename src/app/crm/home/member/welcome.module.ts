import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { WelcomeGuardService } from './welcome-guard.service';
import { WelcomePageComponent } from './welcome-page.component';

const routes: Routes = [
  { path: '', component: WelcomePageComponent, canActivate: [WelcomeGuardService], data: { reuse: true } },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class WelcomeModule {}
