import { Component, booleanAttribute, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { TextFieldComponent } from './text-field.component';

/** A new password and its repetition, as `newPasswordControls` makes them. */
@Component({
  selector: 'app-new-password-fields',
  imports: [TextFieldComponent, TranslatePipe],
  host: { class: 'mb-1.5 flex flex-col gap-0.5' },
  template: `
    <app-text-field
      kind="password"
      name="password"
      autocomplete="new-password"
      [control]="controls().password"
      [label]="label() | translate"
      [hint]="hint() && (hint() | translate)"
      [noPaste]="noPaste()"
      [messages]="{
        minlength: 'crm.login.register-page.password-hint',
        invalidPassword: 'crm.login.register-page.msg.password-invalid',
      }"
    />
    <app-text-field
      kind="password"
      name="confirm"
      autocomplete="new-password"
      [control]="controls().confirm"
      [label]="confirmLabel() | translate"
      [messages]="{ passwordNotEqual: mismatch() }"
      [noPaste]="noPaste()"
      [last]="last()"
    />
  `,
})
export class NewPasswordFieldsComponent {
  readonly controls = input.required<Record<'password' | 'confirm', FormControl<string>>>();
  /** Text keys. */
  readonly label = input('crm.login.register-page.password');
  readonly confirmLabel = input('crm.login.register-page.confirm-password');
  readonly hint = input('crm.login.register-page.password-hint');
  readonly mismatch = input('crm.login.register-page.msg.confirm-password-not-same');
  readonly noPaste = input(false, { transform: booleanAttribute });
  readonly last = input(false, { transform: booleanAttribute });
}
