import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import dayjs from 'dayjs';
import type { RequestParams } from '../../core/http/request-builder';
import type { FormFieldRecord } from '../../model/forms/form-fields';
import { phoneGroupValidator, phonePattern } from '../../model/forms/member-validators';
import { isPhoneOfCode } from '../../model/forms/phone';

export type ContactForm = FormGroup<Record<string, FormControl>>;

export interface ContactStore {
  id: number;
  name?: string;
  location?: { full?: string };
}

const EMAIL = /^[a-z0-9._%+-]+@[a-z0-9.-]+\.[a-zA-Z]{2,9}$/;

/** A control for each of the brand's `contactUsFields`; a phone has `countryCode` and `phone`, whatever its name. */
export function generateForm(fields: FormFieldRecord[], prefilled: Record<string, unknown>): ContactForm {
  const form: ContactForm = new FormGroup({});
  const add = (name: string, checks: ValidatorFn[]) =>
    form.addControl(name, new FormControl(prefilled[name] ?? '', checks));

  for (const field of fields) {
    const checks: ValidatorFn[] = field.required ? [Validators.required] : [];
    if (field.input === 'phone') {
      add('countryCode', checks);
      add('phone', [...checks, phoneCheck(field, form.controls['countryCode'])]);
      form.controls['countryCode'].valueChanges.subscribe(() =>
        form.controls['phone'].updateValueAndValidity(),
      );
      form.addValidators(phoneGroupValidator(fields));
      continue;
    }
    if (field.input === 'email') checks.push(Validators.email, Validators.pattern(EMAIL));
    if (field.regex) checks.push(Validators.pattern(`^(?:${field.regex})$`));
    add(field.name, checks);
  }
  form.updateValueAndValidity();
  return form;
}

export function storeOf(stores: ContactStore[], id: unknown): ContactStore | undefined {
  return id ? stores.find((store) => store.id === Number(id)) : undefined;
}

/** What is posted. */
export function contactValues(
  fields: FormFieldRecord[],
  form: ContactForm,
  stores: ContactStore[],
): RequestParams {
  const typed = form.getRawValue();
  const values: RequestParams = {};
  for (const { name, input } of fields) {
    if (input === 'phone') values[name] = `${typed['countryCode']} ${typed['phone']}`;
    else if (input === 'date') values[name] = typed[name] ? dayjs(typed[name]).format('YYYY-M-D') : null;
    else values[name] = typed[name];
    if (input === 'storeList') values['storeName'] = storeOf(stores, typed[name])?.name ?? '';
  }
  return values;
}

/** Only patterns by calling code count here. */
function phoneCheck({ regex }: FormFieldRecord, prefix: FormControl): ValidatorFn {
  return ({ value }) => {
    if (!value) return null;
    const found = phonePattern([{ name: 'phone', regex }], prefix.value);
    const pattern = found === regex ? undefined : found;
    return isPhoneOfCode(value, prefix.value, pattern) ? null : { phoneInvalid: true };
  };
}
