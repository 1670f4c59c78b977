import { ChangeDetectionStrategy, Component, ElementRef, type OnInit, inject, input } from '@angular/core';
import { Subject } from 'rxjs';
import type { SnackOptions } from './dialog-controller';

/** One line at the edge of the screen. Taps go through it, to the button that it may cover. */
@Component({
  selector: 'app-toast',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'alert',
    popover: 'manual',
    class: `pointer-events-none fixed inset-x-2 z-[1002] mx-auto flex min-h-12 w-auto max-w-md items-center gap-4 rounded-md bg-ink px-4 py-2
      text-sm text-white shadow-float transition-opacity [--focus-ring:#fff] starting:opacity-0`,
    '[class]': 'options().panelClass',
    '[style.inset-block]': `options().verticalPosition === 'top'
      ? 'calc(env(safe-area-inset-top) + 8px) auto'
      : 'auto calc(env(safe-area-inset-bottom) + 8px)'`,
  },
  template: `
    <p class="min-w-0 flex-1 wrap-break-word">{{ message() }}</p>
    @if (action()) {
      <button type="button" class="ui-btn ui-btn-small pointer-events-auto" (click)="acted.next()">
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

  private readonly host = inject<ElementRef<Partial<HTMLElement>>>(ElementRef).nativeElement;

  ngOnInit(): void {
    // Above open dialogs. A browser without popovers stacks those by z-index too.
    this.host.showPopover?.();
  }
}
