import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { flavourRoutes, ownHome } from '../crm/flavour-routes';

const home = () => import('./pellquist-home-page.component');

@NgModule({ providers: [childRoutes(flavourRoutes(ownHome(home)))] })
export class PellquistModule extends CrmStandardModule {}
