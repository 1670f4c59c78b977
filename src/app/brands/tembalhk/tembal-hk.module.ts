import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { brandRoutes } from '../shell/brand-routes';

const routes = brandRoutes({
  home: () => import('../tembal/tembal-home-page.component').then((m) => m.TembalHomePageComponent),
  membersOnly: ['rewards', 'directory'],
  screens: true,
});

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class TembalHkModule {}
