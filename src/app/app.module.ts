import { NgModule, Type } from '@angular/core';
import { childRoutes } from './core/routing/child-routes';
import { pageGlobal } from './model/page-global';

const loadStandard = () => import('./brands/standard/standard-app.module').then((m) => m.StandardAppModule);

const brandModules: Partial<Record<string, () => Promise<Type<unknown>>>> = {
  ph: () => import('./brands/ph/ph.module').then((m) => m.PhModule),
  sarvento: () => import('./brands/sarvento/sarvento.module').then((m) => m.SarventoModule),
  tolbrin: () => import('./brands/tolbrin/tolbrin.module').then((m) => m.TolbrinModule),
  lumbrae: () => import('./brands/lumbrae/lumbrae.module').then((m) => m.LumbraeModule),
  tembalsg: () => import('./brands/tembalsg/tembal-sg-app.module').then((m) => m.TembalSgAppModule),
  tembalhk: () => import('./brands/tembalhk/tembal-hk.module').then((m) => m.TembalHkModule),
  vexaro: () => import('./brands/vexaro/vexaro.module').then((m) => m.VexaroModule),
  kesmirel: () => import('./brands/kesmirel/kesmirel-app.module').then((m) => m.KesmirelAppModule),
  'ornavel-hk': () => import('./brands/ornavel/ornavel-hk.module').then((m) => m.OrnavelHkModule),
};

/** The module of the brand that the context document names. */
export function loadBrandModule(): Promise<Type<unknown>> {
  const { app, context } = pageGlobal();
  if (!app) {
    console.trace('No app record on the page: no brand module is loaded');
    return Promise.reject(new Error('No brand module: the page has no app record'));
  }
  const free = context?.config?.data?.app?.disalbeHardModule === true;
  const key = free ? (app.module ?? 'standard') : 'ph';
  return (brandModules[key] ?? loadStandard)();
}

/** Serves "app" and is asked first for "directory", "appside" and "crm". */
@NgModule({ providers: [childRoutes([{ path: '', loadChildren: loadBrandModule }])] })
export class AppModule {}
