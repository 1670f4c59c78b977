import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { storeListRoutes } from './store-list.routes';

@NgModule({ imports: [RouterModule.forChild(storeListRoutes({}))] })
export class StoreListModule {}
