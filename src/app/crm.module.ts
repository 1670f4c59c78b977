import { NgModule, Type } from '@angular/core';
import { childRoutes } from './core/routing/child-routes';
import { pageGlobal } from './model/page-global';

const loadStandard = () => import('./crm/crm-standard.module').then((m) => m.CrmStandardModule);

const crmModules: Partial<Record<string, () => Promise<Type<unknown>>>> = {
  pellquist: () => import('./brands/pellquist/pellquist.module').then((m) => m.PellquistModule),
  tembalsg: () => import('./brands/tembalsg/tembal-sg-crm.module').then((m) => m.TembalSgCrmModule),
  kesmirel: () => import('./brands/kesmirel/kesmirel-crm.module').then((m) => m.KesmirelCrmModule),
  fesko: () => import('./brands/fesko/fesko-crm.module').then((m) => m.FeskoCrmModule),
};

/** The module of the loyalty programme that the context document names. */
export function loadCrmModule(): Promise<Type<unknown>> {
  return (crmModules[pageGlobal().crm?.module ?? 'standard'] ?? loadStandard)();
}

@NgModule({ providers: [childRoutes([{ path: '', loadChildren: loadCrmModule }])] })
export class CrmModule {}
