import { Component } from '@angular/core';
import { BasePage } from '../../../ui/bases/base-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { TableEntryComponent } from './table-entry.component';
import { TableLookup } from './table-lookup';

/** Answers `{ spot }` for a table that the store knows by exactly that name, or `{ back: true }`. */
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
    if (this.answer.isGiven) return;
    const spot = this.lookup.field.value;
    this.lookup.ask({ spot, deviceId: this.configService.getDeviceId(), check: true }, (spots) => {
      if (spots.some(({ name }) => name === spot)) this.answer.give({ spot });
      else this.lookup.refuse();
    });
  }

  onCancel(): void {
    this.answer.give({ back: true });
  }
}
