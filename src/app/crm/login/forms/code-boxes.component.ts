import { Component, inject, input, output } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import { codeIn } from '../../../model/forms/phone';
import { otpLengthOf } from './controls';
import { nextFieldId } from './text-field.component';

/** A one-time code in a box for each digit, and the line that says when it is wrong or missing. */
@Component({
  selector: 'app-code-boxes',
  imports: [ReactiveFormsModule, TranslatePipe],
  host: { class: 'block' },
  template: `
    @let code = control();
    <div class="ui-code-boxes" [style.--digits]="boxes">
      <input
        name="code"
        inputmode="numeric"
        autocomplete="one-time-code"
        enterkeyhint="go"
        [formControl]="code"
        [attr.aria-describedby]="errorId"
        [attr.aria-label]="'crm.login.verification-code' | translate"
        [attr.aria-invalid]="code.hasError('codeIncorrect')"
        (input)="keepDigits()"
      />
    </div>
    <p class="min-h-7 pt-1 text-center text-xs text-bad" role="alert" [id]="errorId">
      @if (code.hasError('codeIncorrect')) {
        {{ 'crm.login.register-page.msg.code-incorrect' | translate }}
      } @else if (code.touched && code.hasError('required')) {
        @let item = 'crm.login.register-page.verify-code' | translate;
        {{ 'crm.login.register-page.msg.is-required' | translate: { item } }}
      }
    </p>
  `,
})
export class CodeBoxesComponent {
  readonly control = input.required<FormControl<string>>();
  /** The guest has changed the code. */
  readonly typed = output();

  private readonly length = otpLengthOf(inject(AppContext).crm);
  protected readonly boxes = Math.max(6, this.length);
  protected readonly errorId = nextFieldId();

  protected keepDigits(): void {
    const code = this.control();
    const digits = codeIn(code.value, this.length).normalize('NFKC').replace(/\D/g, '');
    code.setValue(digits.slice(0, this.boxes));
    this.typed.emit();
  }
}
