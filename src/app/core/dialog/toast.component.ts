import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  type OnInit,
  inject,
  input,
  signal,
} from '@angular/core';
import { Subject } from 'rxjs';
import type { SnackOptions } from './dialog-controller';

/** Of a toast with two lines and the gaps around it. */
const ROOM = 76;

/** One line at the edge of the screen, clear of the buttons and sums that stand there. A tap on it puts it away, and reaches nothing beneath. */
@Component({
  selector: 'app-toast',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'alert',
    popover: 'manual',
    class: `fixed inset-x-2 z-[1002] mx-auto flex min-h-12 w-auto max-w-md items-center gap-4 rounded-md bg-ink px-4 py-2
      text-sm text-white shadow-float ring ring-white/40 transition-opacity [--focus-ring:#fff] starting:opacity-0`,
    '[class]': 'options().panelClass',
    '[style.inset-block]': `options().verticalPosition === 'top'
      ? 'calc(env(safe-area-inset-top) + 8px) auto'
      : 'auto max(env(safe-area-inset-bottom) + 8px, ' + (taken() + 8) + 'px)'`,
    '[style.visibility]': "isWaiting() ? 'hidden' : null",
    '(click)': 'action() || closed.next()',
  },
  template: `
    <p class="min-w-0 flex-1 wrap-break-word">{{ message() }}</p>
    @if (action()) {
      <button type="button" class="ui-btn ui-btn-small" (click)="acted.next()">
        {{ action() }}
      </button>
    }
  `,
})
export class ToastComponent implements OnInit {
  readonly message = input('');
  readonly action = input<string>();
  readonly options = input<SnackOptions>({});
  readonly acted = new Subject<void>();
  readonly closed = new Subject<void>();

  protected readonly isWaiting = signal(false);
  protected readonly taken = signal(heightOf('.ui-btn, .ui-action-bar'));
  private readonly host = inject<ElementRef<Partial<HTMLElement>>>(ElementRef).nativeElement;

  ngOnInit(): void {
    // Above open dialogs. A browser without popovers stacks those by z-index too.
    this.host.showPopover?.();
  }

  /** To the buttons of what asks above the page, and to the bar of one that has opened beneath. Buttons that scroll by don't move the toast. */
  giveWay(isAsked: boolean): void {
    this.isWaiting.set(isAsked);
    this.taken.update((taken) => Math.max(taken, heightOf('.ui-action-bar')));
  }
}

/** Up to where buttons of the page stand in the way, or the bar that has a sum above them, from the lower edge of the screen. */
function heightOf(selector: string): number {
  const buttons = [...document.querySelectorAll(selector)]
    .filter((button) => button.checkVisibility?.({ visibilityProperty: true }) ?? true)
    .map((button) => button.getBoundingClientRect())
    .sort((a, b) => b.bottom - a.bottom);
  let edge = innerHeight;
  for (const { top, bottom } of buttons) if (top < edge && bottom > edge - ROOM) edge = top;
  return innerHeight - edge;
}
