import {
  Directive,
  ElementRef,
  type OnChanges,
  type SimpleChanges,
  forwardRef,
  inject,
  input,
  output,
} from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { codeIn, phoneWithCode, plainDigits } from '../../model/forms/phone';

/**
 * Gives the form a text, a phone number, a code or an e-mail address without what people, phones and copies put around and between. The
 * field itself follows when the guest leaves it.
 */
@Directive({
  selector: 'input[appTidy]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => TidyDirective), multi: true }],
  host: { '(input)': 'tellBegin($event)', '(change)': 'finish()' },
})
export class TidyDirective extends DefaultValueAccessor implements OnChanges {
  /** "text", "email", "tel", "code" or "capitals"; anything else stays as it was typed. */
  readonly kind = input.required<string | undefined>({ alias: 'appTidy' });
  /** The one that stands beside a phone. */
  readonly callingCode = input<string | null>();
  /** A number has brought another along. */
  readonly callingCodeChange = output<string>();
  /** The guest has emptied the field, or begun it anew. */
  readonly begun = output();
  /** How many digits a code has. */
  readonly digits = input(6);

  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private given?: string;

  /** A number that was typed with its calling code fits once that one is chosen. */
  ngOnChanges({ callingCode }: SimpleChanges): void {
    if (!callingCode || this.given === undefined || this.given === this.tidied(this.field.value)) return;
    queueMicrotask(() => {
      this.onChange(this.field.value);
      this.showTidied();
    });
  }

  override registerOnChange(give: (value: string) => object): void {
    super.registerOnChange((typed: string) => {
      const answer = give((this.given = this.tidied(typed)));
      // The message around a code would look like a mistake.
      if (this.kind() === 'code') this.showTidied();
      return answer;
    });
  }

  /** What is inserted is all that the field has now. Pasted and filled in texts aren't named, but come whole. */
  protected tellBegin({ data, inputType }: Partial<InputEvent>): void {
    const isWhole = data == null ? !inputType?.startsWith('delete') : data === this.field.value;
    if (isWhole || !this.field.value) this.begun.emit();
  }

  protected finish(): void {
    const code = this.kind() === 'tel' && phoneWithCode(this.field.value)?.countryCode;
    if (code && code !== this.callingCode()) this.callingCodeChange.emit(code);
    this.showTidied();
  }

  private showTidied(): void {
    const text = this.tidied(this.field.value);
    if (text !== this.field.value) this.writeValue(text);
  }

  private tidied(typed: string): string {
    switch (this.kind()) {
      case 'text':
        // Two blanks make a full stop on a phone.
        return typed.trimStart().replace(/\.?\s+$/, '');
      case 'email':
        return typed.trim();
      case 'capitals':
        return typed.normalize('NFKC').trim().toUpperCase();
      case 'tel':
        return plainDigits(typed, this.callingCode());
      case 'code':
        return codeIn(typed, this.digits());
      default:
        return typed;
    }
  }
}
