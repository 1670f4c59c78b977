import { Component, inject, input } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { type AgreementRecord, AgreementService } from '../../../ui/services/agreement.service';

/** The titles of agreements in a sentence, "A , B & C"; each opens its text. */
@Component({
  selector: 'app-agreement-links',
  imports: [LocaleStringPipe],
  template: `
    @for (agreement of agreements(); track agreement) {
      @if (!$first) {
        <span>{{ separator() || ($last ? ' & ' : ' , ') }}</span>
      }
      <button
        type="button"
        class="ui-link"
        [textContent]="agreement | i18n: context.userLang : 'title'"
        (click)="agreementClicked(agreement)"
      ></button>
    }
  `,
})
export class AgreementLinksComponent {
  readonly agreements = input.required<AgreementRecord[]>();
  readonly trigger = input('');
  /** For a plain list in place of the sentence. */
  readonly separator = input('');

  protected readonly context = inject(AppContext);
  private readonly agreementService = inject(AgreementService);

  protected agreementClicked(agreement: AgreementRecord): void {
    this.agreementService.showAgreement([agreement], this.trigger(), true);
  }
}
