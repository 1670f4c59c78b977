import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { storeListRoutes } from './store-list.routes';

const routes = storeListRoutes({ navBar: true, keepsDummyStores: true, storeExtras: true });

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class SarventoStoreListModule {}
