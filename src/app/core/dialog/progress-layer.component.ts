import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  type OnInit,
  inject,
  input,
} from '@angular/core';
import { AsyncSubject, type Observable } from 'rxjs';
import type { DialogHandle } from './dialog-controller';

/**
 * Covers the page while the guest waits. It stops taps, and keys that press a button. A dialog would also take the focus, and the
 * letters of a guest who is typing with it.
 */
@Component({
  selector: 'app-progress-layer',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'progressbar',
    popover: 'manual',
    class: `pointer-events-auto fixed inset-0 z-[1000] grid size-full place-items-center bg-black/32 transition-opacity
      starting:opacity-0`,
    '[attr.aria-label]': 'label()',
    // A tap beside a field takes the focus from it.
    '(mousedown)': '$event.preventDefault()',
    '(window:popstate)': 'close()',
  },
  template: `
    <div class="grid max-w-70 justify-items-center gap-4 rounded-lg bg-surface p-6 text-center shadow-float">
      <span class="ui-spinner size-[30px] border-3"></span>
      @if (hint()) {
        <p>{{ hint() }}</p>
      }
    </div>
  `,
})
export class ProgressLayerComponent implements OnInit, DialogHandle {
  readonly label = input('');
  /** Shown beside the sign. */
  readonly hint = input('');

  private readonly host = inject<ElementRef<Partial<HTMLElement> & Node>>(ElementRef).nativeElement;
  private readonly closed = new AsyncSubject<undefined>();

  constructor() {
    const guard = (event: Event) => this.guard(event);
    // Not on the document: listeners there share the options of the first one, and the kit's may stop no key.
    for (const type of ['click', 'keydown']) addEventListener(type, guard, true);
    inject(DestroyRef).onDestroy(() => {
      for (const type of ['click', 'keydown']) removeEventListener(type, guard, true);
    });
  }

  ngOnInit(): void {
    // Above open dialogs, unless a message is among them.
    if (!this.host.nextSibling) this.host.showPopover?.();
  }

  close(): void {
    this.closed.complete();
  }

  afterClosed(): Observable<undefined> {
    return this.closed.asObservable();
  }

  /** What comes later in the document, such as an alert or a gateway's window, lies above. */
  private guard(event: Event): void {
    const target = event.target as Element;
    const isBelow = this.host.compareDocumentPosition(target) & Node.DOCUMENT_POSITION_PRECEDING;
    // The app itself may click, to leave for a bank's page.
    const presses = event instanceof KeyboardEvent ? pressesButton(event, target) : event.isTrusted;
    if (!isBelow || !presses) return;
    event.preventDefault();
    event.stopPropagation();
  }
}

/** Space is a letter, Enter a new line, and both choose among Chinese characters. */
function pressesButton({ key, isComposing }: KeyboardEvent, target: Element): boolean {
  if (isComposing) return false;
  if (key === ' ') return !target.matches('textarea, input:not([type=checkbox], [type=radio])');
  return key === 'Escape' || (key === 'Enter' && !target.matches('textarea'));
}
