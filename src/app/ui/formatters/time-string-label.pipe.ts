import { Pipe, PipeTransform } from '@angular/core';
import { timeStringLabel } from '../../model/written-times';

/** The clock time "9:05" or "9:05:30" on the device; without a value that of now. */
@Pipe({ name: 'timeStringLabel' })
export class TimeStringLabelPipe implements PipeTransform {
  transform(value?: string | number | Date | null, withSeconds = false): string {
    const time = new Date(value || Date.now());
    return Number.isNaN(time.getTime()) ? '' : timeStringLabel(time, withSeconds);
  }
}
