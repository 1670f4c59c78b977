import { NgModule } from '@angular/core';
import { childRoutes } from '../../../core/routing/child-routes';
import { storeListRoutes } from './store-list.routes';

const routes = storeListRoutes({ navBar: true, keepsDummyStores: true, storeExtras: true });

@NgModule({ providers: [childRoutes(routes)] })
export default class SarventoStoreListModule {}
