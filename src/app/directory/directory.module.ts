import { NgModule, inject } from '@angular/core';
import { childRoutes } from '../core/routing/child-routes';
import { LazyService } from '../core/routing/lazy.service';
import { directoryRoutes } from './directory.routes';
import { DirectoryService } from './directory.service';

@NgModule({ providers: [childRoutes(directoryRoutes)] })
export class DirectoryModule {
  constructor() {
    inject(LazyService).setService('DirectoryService', inject(DirectoryService));
  }
}
