import { Component } from '@angular/core';
import { BasePage } from '../../../ui/bases/base-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { TableEntryComponent } from './table-entry.component';
import { TableLookup } from './table-lookup';

/** Answers `{ spot }` with the store's own name of the table, or `{ back: true }`. */
@Component({
  selector: 'app-input-table-dialog',
  imports: [TableEntryComponent],
  host: { class: 'block h-full' },
  template:
    '<app-table-entry kind="no" [lookup]="lookup" (confirmed)="onSubmit()" (cancelled)="onCancel()" />',
})
export class InputTableDialogComponent extends BasePage {
  protected readonly lookup = new TableLookup();
  private readonly answer = new AnswerOnce();

  onSubmit(): void {
    if (!this.answer.isGiven) this.find(this.lookup.field.value.trim());
  }

  /** Most stores write their tables in capitals, and phones don't. */
  private find(spot: string): void {
    if (!spot) return this.lookup.refuse();
    const capitals = spot.toUpperCase();
    this.lookup.ask({ spot, deviceId: this.configService.getDeviceId(), check: true }, (spots) => {
      const names = spots.flatMap(({ name }) => name ?? []);
      const found = names.includes(spot) ? spot : names.find((name) => name.toUpperCase() === capitals);
      if (found) this.answer.give({ spot: found });
      else if (spot === capitals) this.lookup.refuse();
      else this.find(capitals);
    });
  }

  onCancel(): void {
    this.answer.give({ back: true });
  }
}
