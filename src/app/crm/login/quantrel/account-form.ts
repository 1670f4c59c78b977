import { inject } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { AppContext } from '../../../core/context/app-context';
import { phoneGroupValidator } from '../../../model/forms/member-validators';
import { type Contact, textControl } from '../forms/controls';
import { QuantrelRequests } from './quantrel-requests';

/** Asks for the phone or the e-mail address, whichever the programme goes by; the other's controls are disabled. */
export function accountForm({ email, countryCode, phone }: Partial<Contact> = {}) {
  const { form } = inject(AppContext);
  const group = new FormGroup({
    email: textControl(email, Validators.required, Validators.email),
    countryCode: textControl(countryCode || form?.countryCode, Validators.required),
    phone: textControl(phone, Validators.required),
  });
  const isByPhone = inject(QuantrelRequests).verificationType === 'phone';
  if (isByPhone) group.addValidators(phoneGroupValidator(form?.regFields));
  for (const unused of isByPhone ? ['email'] : ['countryCode', 'phone']) group.get(unused)?.disable();
  return group;
}
