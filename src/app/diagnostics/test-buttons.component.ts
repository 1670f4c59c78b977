/*
 * Draws a column of buttons from a record of labels and functions; a click calls the function with
 * no arguments and ignores what it returns.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** What each button does, by its label. */
export type TestButtons = Record<string, () => unknown>;

@Component({
  selector: 'app-test-buttons',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-col items-start gap-2' },
  template: `
    @for (row of rows(); track row[0]) {
      <button type="button" class="ui-btn ui-btn-secondary ui-btn-small" (click)="row[1]()">
        {{ row[0] }}
      </button>
    }
  `,
})
export class TestButtonsComponent {
  readonly buttons = input.required<TestButtons>();
  /**
   * Labels are object keys and so unique, which lets the template track the rows by them.
   */
  protected readonly rows = computed(() => Object.entries(this.buttons()));
}
