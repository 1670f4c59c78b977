import { Injectable, type Provider, type Type, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  DateAdapter,
  MAT_DATE_FORMATS,
  MAT_NATIVE_DATE_FORMATS,
  NativeDateAdapter,
} from '@angular/material/core';
import { MatDatepickerIntl } from '@angular/material/datepicker';
import { TranslateService } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { isoLangCode } from './iso-lang-code';

/** The browser would count Thai years from the Buddha's. */
const localeOf = (lang: string) => (lang === 'th' ? 'th-u-ca-gregory' : isoLangCode(lang));

/** Writes a date field by a pattern such as "DD/MM/YYYY"; the calendar speaks the guest's language. */
@Injectable()
export class AppDateAdapter extends NativeDateAdapter {
  constructor() {
    super();
    const translate = inject(TranslateService);
    const speak = (lang?: string | null) => lang && this.setLocale(localeOf(lang));
    speak(translate.getCurrentLang());
    translate.onLangChange.pipe(takeUntilDestroyed()).subscribe(({ lang }) => speak(lang));
  }

  override format(date: Date, displayFormat: object | string): string {
    return typeof displayFormat === 'string'
      ? dayjs(date).format(displayFormat)
      : super.format(date, displayFormat);
  }
}

const labels = {
  calendarLabel: 'ux.calendar.calendar',
  openCalendarLabel: 'ux.calendar.open',
  closeCalendarLabel: 'ux.calendar.close',
  prevMonthLabel: 'ux.calendar.previous-month',
  nextMonthLabel: 'ux.calendar.next-month',
  prevYearLabel: 'ux.calendar.previous-year',
  nextYearLabel: 'ux.calendar.next-year',
  prevMultiYearLabel: 'ux.calendar.previous-years',
  nextMultiYearLabel: 'ux.calendar.next-years',
  switchToMonthViewLabel: 'ux.calendar.choose-date',
  switchToMultiYearViewLabel: 'ux.calendar.choose-month',
};

/** What screen readers say of the calendar's buttons. */
@Injectable()
class CalendarLabels extends MatDatepickerIntl {
  constructor() {
    super();
    const translate = inject(TranslateService);
    const texts = Object.entries(labels).map(([name, key]) => [name, translate.instant(key) as string]);
    Object.assign(this, Object.fromEntries(texts));
  }
}

/** For the `providers` of a component with date fields. */
export function provideDateAdapter(
  dateInput: string,
  adapter: Type<AppDateAdapter> = AppDateAdapter,
): Provider[] {
  const formats = { ...MAT_NATIVE_DATE_FORMATS, display: { ...MAT_NATIVE_DATE_FORMATS.display, dateInput } };
  return [
    { provide: DateAdapter, useClass: adapter },
    { provide: MAT_DATE_FORMATS, useValue: formats },
    { provide: MatDatepickerIntl, useClass: CalendarLabels },
  ];
}
