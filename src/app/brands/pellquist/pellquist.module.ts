import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { flavourRoutes, ownHome } from '../crm/flavour-routes';

const home = () => import('./pellquist-home-page.component').then((m) => m.PellquistHomePageComponent);

@NgModule({ imports: [RouterModule.forChild(flavourRoutes(ownHome(home)))] })
export class PellquistModule extends CrmStandardModule {}
