import {
  Directive,
  ElementRef,
  type OnChanges,
  type SimpleChanges,
  forwardRef,
  inject,
  input,
} from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { plainDigits } from '../../model/forms/phone';

/**
 * Gives the form a text, a phone number, a code or an e-mail address without what people, phones and copies put around and between. The
 * field itself follows when the guest leaves it.
 */
@Directive({
  selector: 'input[appTidy]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => TidyDirective), multi: true }],
  host: { '(change)': 'showTidied()' },
})
export class TidyDirective extends DefaultValueAccessor implements OnChanges {
  /** "text", "email", "tel" or "code"; anything else stays as it was typed. */
  readonly kind = input.required<string | undefined>({ alias: 'appTidy' });
  /** The one that stands beside a phone. */
  readonly callingCode = input<string | null>();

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
    super.registerOnChange((typed: string) => give((this.given = this.tidied(typed))));
  }

  protected showTidied(): void {
    const text = this.tidied(this.field.value);
    if (text !== this.field.value) this.writeValue(text);
  }

  private tidied(typed: string): string {
    const kind = this.kind();
    // Two blanks make a full stop on a phone.
    if (kind === 'text') return typed.trimStart().replace(/\.?\s+$/, '');
    if (kind === 'email') return typed.trim();
    return kind === 'tel' || kind === 'code' ? plainDigits(typed, this.callingCode()) : typed;
  }
}
