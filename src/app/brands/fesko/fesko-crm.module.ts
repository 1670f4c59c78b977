import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { flavourRoutes, ownHome } from '../crm/flavour-routes';

const home = () => import('./fesko-home-page.component').then((m) => m.FeskoHomePageComponent);

@NgModule({ imports: [RouterModule.forChild(flavourRoutes(ownHome(home, { platforms: ['mobile'] })))] })
export class FeskoCrmModule extends CrmStandardModule {}
