import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/**
 * Gives the translation of a text key, or a record's text in one language: `{{ store | i18n: lang : 'desc' }}`.
 * Impure, so that a text key follows the guest's choice of language.
 */
@Pipe({ name: 'i18n', pure: false })
export class LocaleStringPipe implements PipeTransform {
  private readonly translator = inject(TranslateService);

  transform(value: unknown, lang?: string | null, field = 'name'): string {
    if (!value) return '';
    if (typeof value === 'string') return this.translator.instant(value) as string;
    // `lang` is no signal: without this, a view that waits for news would keep the old language.
    this.translator.getCurrentLang();
    return localText(value, lang, field);
  }
}

/** A record's text in one language, else in its own. */
export function localText(value: object, lang: string | null | undefined, field = 'name'): string {
  const record = value as Record<string, string | undefined>;
  return (lang && record[`${field}_${lang}`]) || (record[field] ?? '');
}
