import { Injector, inject } from '@angular/core';
import type { CanActivateChildFn } from '@angular/router';
import { from, switchMap } from 'rxjs';
import { pageGlobal } from '../../model/page-global';

/** Keeps the food court of the run in step with the address. Few guests are in one, so its code comes only for them. */
export const courtGuard: CanActivateChildFn = (_, { url }) => {
  if (!pageGlobal().context?.courtId && !/court/.test(url)) return true;
  const injector = inject(Injector);
  return from(import('./court-place')).pipe(
    switchMap(({ CourtPlace }) => injector.get(CourtPlace).follow(url)),
  );
};
