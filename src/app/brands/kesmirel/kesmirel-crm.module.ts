import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { KesmirelRoutingService } from './kesmirel-routing.service';

@NgModule({ imports: [RouterModule.forChild(CrmStandardModule.routes)], providers: [KesmirelRoutingService] })
export class KesmirelCrmModule extends CrmStandardModule {}
