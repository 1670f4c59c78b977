import { Component } from '@angular/core';
import { LocaleStringPipe } from '../../../formatters/locale-string.pipe';
import { BaseComponent } from '../base-component';
import { ThemeDelegate } from '../theme-delegate';

@Component({
  selector: 'theme-button',
  imports: [LocaleStringPipe],
  template: `
    <button
      type="button"
      class="brand-fill min-h-11 rounded-full p-[6px] px-6 text-base font-medium"
      (click)="press()"
    >
      {{ data['i18n'] ?? data['content'] ?? data['text'] | i18n: context?.userLang }}
    </button>
  `,
})
export class ButtonComponent extends BaseComponent {
  protected press(): void {
    if (this.delegate instanceof ThemeDelegate) this.delegate.emitAction(this, 'click', {});
    else this.delegate.emit({ caller: this, action: 'click', data: {} });
  }
}
