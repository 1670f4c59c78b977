import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { KesmirelRoutingService } from './kesmirel-routing.service';

@NgModule({ providers: [childRoutes(CrmStandardModule.routes), KesmirelRoutingService] })
export class KesmirelCrmModule extends CrmStandardModule {}
