import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, map, startWith, switchMap, timer } from 'rxjs';
import { MemberContext } from '../../core/context/member-context';
import { SubscribeService } from '../../core/events/subscribe.service';

/**
 * Calls back after the delay, and again whenever somebody else uses the app: a tab that is open to guests stays on screen while
 * they sign in or out.
 */
export function forEachMember(delay: number, callback: () => void): void {
  const context = inject(MemberContext);
  const changes = inject(SubscribeService).getObservable('member');
  timer(delay)
    .pipe(
      switchMap(() => changes.pipe(startWith(null))),
      map(() => (context.membership ? String(context.member?.id) : null)),
      distinctUntilChanged(),
      takeUntilDestroyed(inject(DestroyRef)),
    )
    .subscribe(callback);
}
