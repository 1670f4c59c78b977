import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { ScanDialogModule } from '../../ui/widgets/scan-dialog/scan-dialog.module';

const routes: Routes = [
  {
    path: 'group/:groupId',
    loadComponent: () =>
      import('../../ui/theme/dynamic/group-page/theme-group-page.component').then(
        (m) => m.ThemeGroupPageComponent,
      ),
    canActivate: [RouteGuardService],
    data: { reuse: true, auth: false, entry: true, checkpoint: true, screen: 'Home' },
  },
  {
    path: '**',
    loadComponent: () => import('../../ui/widgets/not-yet-page.component').then((m) => m.NotYetPageComponent),
  },
];

@NgModule({ imports: [ScanDialogModule, RouterModule.forChild(routes)] })
export class HomeModule {}
