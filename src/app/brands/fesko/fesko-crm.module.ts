import { NgModule } from '@angular/core';
import { childRoutes } from '../../core/routing/child-routes';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { flavourRoutes, ownHome } from '../crm/flavour-routes';

const home = () => import('./fesko-home-page.component').then((m) => m.FeskoHomePageComponent);

@NgModule({ providers: [childRoutes(flavourRoutes(ownHome(home, { platforms: ['mobile'] })))] })
export class FeskoCrmModule extends CrmStandardModule {}
