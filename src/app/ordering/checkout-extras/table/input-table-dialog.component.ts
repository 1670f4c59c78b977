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
export default class InputTableDialogComponent extends BasePage {
  protected readonly lookup = new TableLookup();
  private readonly answer = new AnswerOnce();

  /** Some stores find a table only as they write it, and phones write in their own way. */
  onSubmit(): void {
    if (this.answer.isGiven) return;
    const typed = this.lookup.field.value.trim();
    const plain = typed.normalize('NFKC');
    this.find([...new Set([typed, plain.toUpperCase(), plain.toLowerCase()])]);
  }

  private find([spot, ...otherSpellings]: string[]): void {
    if (!spot) return this.lookup.refuse();
    this.lookup.ask({ spot, deviceId: this.configService.getDeviceId(), check: true }, (spots) => {
      // Some tills number their tables.
      const names = spots.flatMap(({ name }) => (name == null ? [] : String(name)));
      const found = names.includes(spot)
        ? spot
        : names.find((name) => name.toUpperCase() === spot.toUpperCase());
      if (found) this.answer.give({ spot: found });
      else this.find(otherSpellings);
    });
  }

  onCancel(): void {
    this.answer.give({ back: true });
  }
}
