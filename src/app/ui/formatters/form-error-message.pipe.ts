import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** The message for a form error's text key, or a general one when there is none. */
@Pipe({ name: 'formErrorMessage', pure: false })
export class FormErrorMessagePipe implements PipeTransform {
  private readonly translator = inject(TranslateService);

  transform(key: string | null | undefined): string {
    if (!key) return '';
    const message = this.translator.instant(key) as string;
    return message === key
      ? this.translator.instant(`form.errorMsg.${key.includes('regex') ? 'regex' : 'default'}`)
      : message;
  }
}
