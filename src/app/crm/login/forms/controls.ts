import { FormControl, type ValidatorFn, Validators } from '@angular/forms';
import type { CrmRecord } from '../../../core/context/app-context';
import type { NavParams } from '../../../core/routing/nav-params';
import { confirmPasswordFormatValidator, passwordFormatValidator } from '../../../model/forms/validators';

/** Where a one-time code goes; which of the fields count depends on the type. */
export interface Contact {
  email: string;
  countryCode: string;
  phone: string;
}

/** What was typed on the page before. */
export function contactFrom(input: NavParams): Partial<Contact> {
  return { email: input.get('email'), countryCode: input.get('countryCode'), phone: input.get('phone') };
}

export function textControl(value: string | null | undefined, ...checks: ValidatorFn[]): FormControl<string> {
  return new FormControl(value ?? '', { nonNullable: true, validators: checks });
}

/** Their group needs `passwordMatchValidator`. */
export function newPasswordControls(): Record<'password' | 'confirm', FormControl<string>> {
  const checks = [Validators.required, Validators.minLength(8)];
  return {
    password: textControl('', ...checks, passwordFormatValidator),
    confirm: textControl('', ...checks, confirmPasswordFormatValidator),
  };
}

/** Empties the field, which then says that the code was wrong until another is typed. */
export function refuseCode(code: FormControl<string>): void {
  code.setValue('');
  code.setErrors({ codeIncorrect: true });
  code.markAsTouched();
}

export function focusFirstInvalid(host: HTMLElement): void {
  host
    .querySelector<HTMLElement>(':is(input, textarea, mat-select):is(.ng-invalid, [aria-invalid="true"])')
    ?.focus();
}

export function otpLengthOf(crm: CrmRecord | undefined, usual = 6): number {
  return Number(crm?.extra?.otpLength) || usual;
}

/** "kolvex" (password), "otp" or "oauth". A programme that names none has passwords. */
export function loginChannelsOf(crm: CrmRecord | undefined): string[] {
  const channels = crm?.loginChannels;
  return channels?.length ? channels : ['kolvex'];
}
