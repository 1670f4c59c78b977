import { Component, inject, input } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { SafeHtmlPipe } from '../../ui/formatters/safe-html.pipe';
import type { InfoRecord } from './info-records';

/** The text of an article or agreement, to read only: no buttons, and no file. */
@Component({
  selector: 'app-agreement',
  imports: [LocaleStringPipe, SafeHtmlPipe],
  host: { class: 'block' },
  template: `<div class="prose max-w-none" [innerHTML]="item() | i18n: lang : 'body' | safeHtml"></div>`,
})
export class SettingsAgreementComponent {
  readonly item = input.required<InfoRecord>();

  protected readonly lang = inject(AppContext).userLang;
}
