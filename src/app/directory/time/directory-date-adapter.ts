import { Injectable, inject } from '@angular/core';
import { AppDateAdapter } from '../../ui/formatters/date-adapter';
import { DirectoryService } from '../directory.service';

/** The format of a day that also says how far off it is. */
export const DAY_WITH_DISTANCE = 'l';

/** The calendar of the directory: its days are the store's. */
@Injectable()
export class DirectoryDateAdapter extends AppDateAdapter {
  private readonly directoryService = inject(DirectoryService);

  override today(): Date {
    return this.directoryService.getStoreNow();
  }

  override format(date: Date, displayFormat: object | string): string {
    if (displayFormat !== DAY_WITH_DISTANCE) return super.format(date, displayFormat);
    const format = this.locale.startsWith('en')
      ? 'DD MMMM YY'
      : { day: 'numeric', month: 'long', year: 'numeric' };
    return `${super.format(date, format)} (${this.directoryService.getSelectedTimeDurationText(date)})`;
  }
}
