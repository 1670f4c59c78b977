/*
 * Shows one of four states as a column of picture, title, text and buttons, each left out when it
 * has nothing to show. The spinner of `loading` comes before a given picture, and a picture before
 * the drawn mark. That mark is left to `error` and `failed`, so an `empty` state without a picture
 * has just its words. The component holds no state of its own: the parent sets `kind` and changes
 * it again after `retried`.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Stands in the middle of a body that is loading, has nothing to show, or has failed. A button may be its content. */
@Component({
  selector: 'app-state',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'status', '[attr.title]': 'null' },
  template: `
    @if (kind() === 'loading') {
      <span class="ui-spinner mb-2"></span>
    } @else if (picture()) {
      <img class="mb-2 h-32" alt="" [src]="picture()" />
    } @else if (kind() !== 'empty') {
      <!-- Drawn here: with the line down, neither a picture nor a font would come. -->
      <svg
        class="mb-2 size-16 flex-none rounded-full bg-sunken fill-none stroke-ink-soft stroke-2 p-4"
        viewBox="0 0 24 24"
        stroke-linecap="round"
        aria-hidden="true"
      >
        <circle cx="12" cy="12" r="10" />
        <path d="M12 7v6m0 3.5v.5" />
      </svg>
    }
    @if (title()) {
      <h2 class="text-lg font-semibold">{{ title() }}</h2>
    }
    @if (text()) {
      <p class="max-w-sm text-ink-soft">{{ text() }}</p>
    }
    <div class="mt-2 flex flex-col gap-2 empty:hidden">
      @if (kind() === 'failed') {
        <button type="button" class="ui-btn ui-btn-secondary" (click)="retried.emit()">
          {{ 'buttons.retry' | translate }}
        </button>
      }
      <ng-content />
    </div>
  `,
  styles: `
    @layer components {
      :host {
        display: flex;
        flex: 1;
        flex-direction: column;
        align-items: center;
        justify-content: center;
        gap: 8px;
        padding: 32px 24px;
        text-align: center;
      }
      :host(:only-child) {
        min-height: 100%;
      }
    }
  `,
})
export class StateComponent {
  /** "failed": an error with a button to try again. */
  readonly kind = input.required<'loading' | 'empty' | 'error' | 'failed'>();
  /** Address of a picture. */
  readonly picture = input<string | null>();
  /**
   * Shown as it is given, so the parent translates it first. A plain `title` attribute would also
   * give the host a browser tooltip, which the null binding on the host removes.
   */
  readonly title = input<string | null>();
  readonly text = input<string | null>();
  /**
   * Emitted by the button that `failed` alone draws; the parent has to do the loading again.
   */
  readonly retried = output();
}
