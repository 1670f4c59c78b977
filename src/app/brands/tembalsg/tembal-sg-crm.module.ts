import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { flavourRoutes } from '../crm/flavour-routes';

/** The brand's bare address shows an empty frame instead of leading to the home. */
@NgModule({ providers: [childRoutes(flavourRoutes())] })
export class TembalSgCrmModule extends CrmStandardModule {}
