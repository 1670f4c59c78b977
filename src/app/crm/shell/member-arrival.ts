import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, map, of, startWith, switchMap, timer } from 'rxjs';
import { MemberContext } from '../../core/context/member-context';

/**
 * Calls back at once or after the delay, and again whenever another member has come or gone: a page stays on screen while somebody
 * signs in or out. The callback empties the page first, and drops what is still being asked for.
 */
export function forEachMember(delay: number, callback: () => void): void {
  const context = inject(MemberContext);
  (delay ? timer(delay) : of(0))
    .pipe(
      switchMap(() => context.listen('member').pipe(startWith(null))),
      map(() => `${context.turn} ${!!context.membership}`),
      distinctUntilChanged(),
      takeUntilDestroyed(inject(DestroyRef)),
    )
    .subscribe(callback);
}
