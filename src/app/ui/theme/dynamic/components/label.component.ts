import { Component } from '@angular/core';
import { LocaleStringPipe } from '../../../formatters/locale-string.pipe';
import { BaseComponent } from '../base-component';

@Component({
  selector: 'theme-label',
  imports: [LocaleStringPipe],
  template: `<span>{{ data['i18n'] ?? data['content'] ?? data['text'] | i18n: context?.userLang }}</span>`,
})
export class LabelComponent extends BaseComponent {}
