import { ChangeDetectionStrategy, Component, computed, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { failedStatus } from './order-state';

/** When to expect the order. Once it is over the words go but their room stays, so that nothing jumps under the guest's eyes. */
@Component({
  selector: 'app-tracker-note',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @if (hasRoom()) {
      <!-- Nobody prepares an order that is still being paid. -->
      <p
        class="mx-auto max-w-72 pt-3 text-center text-xs text-ink-soft"
        [class.invisible]="isOver() || status() === 'paying'"
      >
        {{ text() | translate }}
      </p>
    }
  `,
})
export class TrackerNoteComponent {
  readonly status = input<string>();
  /** The time that the guest chose, if any. */
  readonly time = input<number>();
  /** Nothing is left to prepare. */
  readonly isMade = input(false);

  protected readonly isOver = computed(
    () => ['completed', ...failedStatus].includes(this.status() ?? '') || (this.isMade() && !this.time()),
  );
  protected readonly hasRoom = linkedSignal<boolean, boolean>({
    source: this.isOver,
    computation: (isOver, before) => !isOver || !!before?.value,
  });
  protected readonly text = computed(() =>
    this.time()
      ? 'byod.components.order-card.description-advanced-order'
      : 'byod.components.order-card.description',
  );
}
