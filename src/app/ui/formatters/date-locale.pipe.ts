import { Pipe, PipeTransform } from '@angular/core';
import { dateText } from './date-text';

/** A date in the guest's language; nothing for what is no date. */
@Pipe({ name: 'dateLocale' })
export class DateLocalePipe implements PipeTransform {
  transform(
    value: string | number | Date | null | undefined,
    lang: string | null = 'en',
    format = 'mediumDate',
    timezone?: string,
  ): string {
    if (value === null || value === undefined || value === '') return '';
    return dateText(value, format, lang, timezone);
  }
}
