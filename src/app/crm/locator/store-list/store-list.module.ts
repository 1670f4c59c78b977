import { NgModule } from '@angular/core';
import { childRoutes } from '../../../core/routing/child-routes';
import { storeListRoutes } from './store-list.routes';

@NgModule({ providers: [childRoutes(storeListRoutes({}))] })
export default class StoreListModule {}
