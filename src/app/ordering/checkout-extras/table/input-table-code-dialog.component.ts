import { Component, inject } from '@angular/core';
import type { Spot } from '../../../model/store/store-records';
import { CHANGE_LOCATION } from '../../../payment/framework/base/leave-app';
import { BasePage } from '../../../ui/bases/base-page';
import { TableEntryComponent } from './table-entry.component';
import { TableLookup } from './table-lookup';

/** Takes the code that is printed at a table, and starts the app afresh at that table. */
@Component({
  selector: 'app-input-table-code-dialog',
  imports: [TableEntryComponent],
  host: { class: 'block h-full' },
  template:
    '<app-table-entry kind="code" [lookup]="lookup" (confirmed)="onSubmit()" (cancelled)="onCancel()" />',
})
export default class InputTableCodeDialogComponent extends BasePage {
  protected readonly lookup = new TableLookup();
  private readonly changeLocation = inject(CHANGE_LOCATION);

  onSubmit(): void {
    const code = this.lookup.field.value.trim();
    if (!code) return this.lookup.refuse();
    this.lookup.ask({ code, groupId: this.context.groupId }, ([table]) => {
      if (table) this.changeLocation(this.addressOf(table));
      else this.lookup.refuse();
    });
  }

  onCancel(): void {
    this.routingService.navigateCloseModal();
  }

  private addressOf({ name = '', session }: Spot): string {
    const query = new URLSearchParams({ spot: name, ...(session && { key: session }) });
    new URLSearchParams(location.search).forEach((value, key) => {
      if (key !== 'spot' && key !== 'key') query.append(key, value);
    });
    const storeId = encodeURIComponent(`${this.lookup.storeId}`);
    return `${location.origin}/order/store/${storeId}/mode/byod?${query}`;
  }
}
