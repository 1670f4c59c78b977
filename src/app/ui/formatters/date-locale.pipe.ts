import { formatDate, registerLocaleData } from '@angular/common';
import localeZh from '@angular/common/locales/zh';
import { Pipe, PipeTransform } from '@angular/core';

let chineseKnown = false;

/** A date in Chinese for the Chinese languages and in English for all others; nothing for what is no date. */
@Pipe({ name: 'dateLocale' })
export class DateLocalePipe implements PipeTransform {
  transform(
    value: string | number | Date | null | undefined,
    lang: string | null = 'en',
    format = 'mediumDate',
    timezone?: string,
  ): string {
    if (value === null || value === undefined || value === '') return '';
    const chinese = lang === 'zh' || lang === 'zh-cn';
    if (chinese && !chineseKnown) {
      registerLocaleData(localeZh);
      chineseKnown = true;
    }
    try {
      return formatDate(value, format, chinese ? 'zh' : 'en-US', timezone);
    } catch {
      return '';
    }
  }
}
