import { Component, computed, input, output } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';
import { TranslatePipe } from '@ngx-translate/core';
import { formatCreditCard, formatDate } from 'cleave-zen';
import { cardHolderNameValidator, cvvValidator } from '../../../model/forms/validators';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';

/** A card as it was typed, the number without spaces. It goes to its gateway and nowhere else. */
export interface CardEntry {
  number?: string;
  name?: string;
  month?: string;
  year?: string;
  cvv?: string;
}

/** "Y" asks for a year of four digits. */
export type ExpiryPattern = ['m', 'y' | 'Y'];

export function createCreditCardForm(): FormGroup {
  return new FormGroup({
    cvv: new FormControl('', [cvvValidator, Validators.required]),
    cardHolder: new FormControl('', [cardHolderNameValidator, Validators.required]),
    cardNumber: new FormControl('', Validators.required),
    cardExpiredDate: new FormControl('', Validators.required),
  });
}

const digitsOf = (text: string) => text.replace(/\D/g, '');

/** The app's own card fields, for gateways that make a token of plain card data. It only reports what is typed. */
@Component({
  selector: 'app-kolvex-credit-card',
  imports: [TranslatePipe, fieldParts],
  host: { class: 'block' },
  templateUrl: './kolvex-credit-card.component.html',
})
export class KolvexCreditCardComponent {
  readonly creditCardForm = input.required<FormGroup>();
  readonly expDateFormat = input<ExpiryPattern>(['m', 'y']);
  /** Ends the class names of the number and the expiry. */
  readonly componentClassKey = input('');
  /** Always the same record. */
  readonly creditcardChange = output<CardEntry>();

  protected readonly expDatePlaceholder = computed(() =>
    this.expDateFormat()[1] === 'Y' ? 'MM/YYYY' : 'MM/YY',
  );
  protected isExpDateValid = true;
  protected readonly expiryMatcher: ErrorStateMatcher = {
    isErrorState: (control) =>
      !this.isExpDateValid || (!!control?.invalid && (control.dirty || control.touched)),
  };
  protected readonly matcher: ErrorStateMatcher = {
    isErrorState: (control) => !!control?.invalid && (control.dirty || control.touched),
  };

  private readonly card: CardEntry = {};

  protected handleNumberInput(field: HTMLInputElement): void {
    const shown = formatCreditCard(field.value, { delimiterLazyShow: true });
    this.show(field, 'cardNumber', shown);
    this.report({ number: digitsOf(shown) });
  }

  protected handleNameInput({ value }: HTMLInputElement): void {
    this.report({ name: value });
  }

  protected handleExpDateInput(field: HTMLInputElement): void {
    const datePattern = this.expDateFormat();
    // Pasted or filled in by the browser, "12/2034" would be cut to 2020.
    const typed = datePattern[1] === 'Y' ? field.value : field.value.replace(/^(\d\d\D+)20(\d\d)$/, '$1$2');
    this.show(field, 'cardExpiredDate', formatDate(typed, { datePattern, delimiterLazyShow: true }));
    const raw = digitsOf(field.value);
    if (this.isWholeOrEmpty(raw)) this.report({ month: raw.slice(0, 2), year: raw.slice(2) });
  }

  protected expDateBlur({ value }: HTMLInputElement): void {
    this.isExpDateValid = this.isWholeOrEmpty(digitsOf(value));
  }

  protected handleCvvInput({ value }: HTMLInputElement): void {
    this.report({ cvv: value });
  }

  private isWholeOrEmpty(raw: string): boolean {
    return !raw || raw.length === this.expDatePlaceholder().length - 1;
  }

  /** The caret stays behind the digit that was typed. */
  private show(field: HTMLInputElement, control: string, shown: string): void {
    const { value, selectionStart } = field;
    if (shown === value) return;
    this.creditCardForm().controls[control].setValue(shown);
    if (selectionStart === null || selectionStart === value.length) return;
    const before = digitsOf(value.slice(0, selectionStart)).length;
    const caret = new RegExp(`^(\\D*\\d){0,${before}}`).exec(shown)![0].length;
    field.setSelectionRange(caret, caret);
  }

  private report(change: CardEntry): void {
    this.creditcardChange.emit(Object.assign(this.card, change));
  }
}
