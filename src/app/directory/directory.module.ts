import { NgModule, inject } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { LazyService } from '../core/routing/lazy.service';
import { DirectoryService } from './directory.service';

const routes: Routes = [
  {
    path: '**',
    loadComponent: () => import('../ui/widgets/not-yet-page.component').then((m) => m.NotYetPageComponent),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class DirectoryModule {
  constructor() {
    inject(LazyService).setService('DirectoryService', inject(DirectoryService));
  }
}
