import { NgModule, inject } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LazyService } from '../core/routing/lazy.service';
import { directoryRoutes } from './directory.routes';
import { DirectoryService } from './directory.service';

@NgModule({ imports: [RouterModule.forChild(directoryRoutes)] })
export class DirectoryModule {
  constructor() {
    inject(LazyService).setService('DirectoryService', inject(DirectoryService));
  }
}
