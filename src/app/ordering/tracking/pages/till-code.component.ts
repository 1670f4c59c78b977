import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** The backend's picture of the code that a kiosk or the staff scans. */
@Component({
  selector: 'app-till-code',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'center size-55 flex-col gap-3' },
  template: `
    @if (hasFailed()) {
      <p class="text-ink-soft" role="alert">{{ 'global.network-error' | translate }}</p>
      <button type="button" class="ui-btn ui-btn-secondary ui-btn-small" (click)="hasFailed.set(false)">
        {{ 'buttons.retry' | translate }}
      </button>
    } @else {
      <img
        class="size-full bg-white object-contain"
        [alt]="'payments.code-of-order' | translate"
        [src]="src()"
        (error)="hasFailed.set(true)"
      />
    }
  `,
})
export class TillCodeComponent {
  readonly src = input.required<string>();

  protected readonly hasFailed = linkedSignal({ source: this.src, computation: () => false });
}
