import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output } from '@angular/core';
import { Subject } from 'rxjs';
import { screenParts } from '../screen-parts';
import { QrCodeComponent } from './qr-code.component';

/** A member's code was on the screen until now: what it stands for may have been used. */
export const codesShown = new Subject<void>();

/** The layout of the bottom sheets that show a member's code to be scanned. Their buttons are its content. */
@Component({
  selector: 'app-qr-sheet',
  imports: [QrCodeComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'qr-container flex flex-col items-center gap-3 pb-4 text-center' },
  template: `
    <button
      appIconButton="close"
      class="close-btn -mb-3 self-end"
      label="buttons.close"
      (click)="closed.emit()"
    ></button>
    @if (heading()) {
      <h2 class="text-xl font-semibold">{{ heading() }}</h2>
    }
    <p class="instruct-text text-lg whitespace-pre-line text-ink-soft">{{ instruction() }}</p>
    <hr class="primary-line w-14 border-t-2 border-primary" />
    @let text = code();
    @if (text !== null) {
      <app-qr-code class="rounded-md shadow-float" [text]="text" [label]="caption() || instruction()" />
      @if (caption()) {
        <p class="qr-code-id text-base wrap-anywhere" translate="no">{{ caption() }}</p>
      }
    }
    <ng-content />
  `,
})
export class QrSheetComponent {
  readonly heading = input<string>();
  readonly instruction = input.required<string>();
  /** Null for no picture; an empty text is drawn like any other. */
  readonly code = input.required<string | null>();
  readonly caption = input<string>();

  readonly closed = output();

  constructor() {
    inject(DestroyRef).onDestroy(() => codesShown.next());
  }
}
