import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { flavourRoutes } from '../crm/flavour-routes';

/** The brand's bare address shows an empty frame instead of leading to the home. */
@NgModule({ imports: [RouterModule.forChild(flavourRoutes())] })
export class TembalSgCrmModule extends CrmStandardModule {}
