import type { Provider } from '@angular/core';
import { ROUTES, type Routes } from '@angular/router';

/** Routes of a module that is loaded when they are needed. `RouterModule.forChild` would bring all of that module into the first download. */
export const childRoutes = (routes: Routes): Provider => ({ provide: ROUTES, multi: true, useValue: routes });
