import { DestroyRef, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge } from 'rxjs';
import { MemberContext } from '../../../core/context/member-context';
import { wakeUps } from '../../../core/platform/wake-ups';
import { codesShown } from '../../../ui/widgets/qr/qr-sheet.component';

/**
 * Calls back when points or coupons on the page in view may have been used elsewhere: the phone wakes up, or the member's code was shown at
 * the counter. For components.
 */
export function whenUsedElsewhere(callback: () => void): void {
  const context = inject(MemberContext);
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  // A phone wakes up a moment before its network does.
  merge(wakeUps, fromEvent(window, 'online'), codesShown)
    .pipe(
      filter(() => page.isConnected && context.isMember()),
      takeUntilDestroyed(inject(DestroyRef)),
    )
    .subscribe(callback);
}
