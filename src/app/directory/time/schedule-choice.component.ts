import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

export type ScheduleType = 'now' | 'scheduled';

const NOW = { type: 'now', text: 'directory.pages.time-selection-page.now' } as const;
const LATER = {
  type: 'scheduled',
  text: 'directory.pages.time-selection-page.schedule-for-later',
} as const;

let count = 0;

/** Now, or later. */
@Component({
  selector: 'app-schedule-choice',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-col gap-2', role: 'radiogroup' },
  template: `
    @for (choice of choices(); track choice.type) {
      <label class="ui-row ui-choice ui-choice-box">
        <input
          type="radio"
          [name]="name"
          [checked]="value() === choice.type"
          [disabled]="disabled()"
          (change)="value.set(choice.type)"
        />
        <span class="ui-row-text">{{ choice.text | translate }}</span>
      </label>
    }
  `,
})
export class ScheduleChoiceComponent {
  readonly value = model<ScheduleType>();
  readonly disabled = input(false, { transform: booleanAttribute });

  /** There is no later to choose. */
  readonly onlyNow = input(false, { transform: booleanAttribute });

  protected readonly name = `schedule-${++count}`;
  protected readonly choices = computed(() => (this.onlyNow() ? [NOW] : [NOW, LATER]));
}
