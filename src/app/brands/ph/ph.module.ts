import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('./ph-home-page.component').then((m) => m.PhHomePageComponent),
  membersOnly: [],
  sideMenu: { logo: 'context', titlesOnly: true, version: true, hostEntry: 'ordering' },
});

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PhModule {}
