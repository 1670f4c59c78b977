import { NgModule } from '@angular/core';
import type { Routes } from '@angular/router';
import { childRoutes } from '../../../core/routing/child-routes';
import { WelcomeGuardService } from './welcome-guard.service';
import { WelcomePageComponent } from './welcome-page.component';

const routes: Routes = [
  { path: '', component: WelcomePageComponent, canActivate: [WelcomeGuardService], data: { reuse: true } },
];

@NgModule({ providers: [childRoutes(routes)] })
export default class WelcomeModule {}
