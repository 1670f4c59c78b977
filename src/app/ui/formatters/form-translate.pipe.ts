import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** A form field as the backend describes it, with texts such as `title` and `title_zh`. */
export interface FormField {
  title?: string;
  i18n?: unknown;
}

/** The label, example or other text of a form field: our own translation, or else the field's own text. */
@Pipe({ name: 'formTranslate', pure: false })
export class FormTranslatePipe implements PipeTransform {
  private readonly translator = inject(TranslateService);

  transform(
    field: FormField | null | undefined,
    lang?: string | null,
    text = 'name',
    form = 'register',
  ): string {
    if (!field) return '';
    const key = `forms.${form}.${field.title}.${text}`;
    const translation = this.translator.instant(key) as unknown;
    if (typeof translation === 'string' && translation !== key) return translation;
    const texts = field as Record<string, string | undefined>;
    const languages = field.i18n as Record<string, Record<string, string> | undefined> | undefined;
    return (lang && (texts[`${text}_${lang}`] || languages?.[lang]?.[text])) || texts[text] || '';
  }
}
