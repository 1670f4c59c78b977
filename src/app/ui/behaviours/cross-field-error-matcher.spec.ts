import { FormControl, FormGroup, Validators } from '@angular/forms';
import { CrossFieldErrorMatcher } from './cross-field-error-matcher';

it.each([
  ['not before the guest has left it', '1', 'phoneInvalid', false, false],
  ['for the watched error of its group', '1', 'phoneInvalid', true, true],
  ['not for another error of its group', '1', 'passwordNotMatch', true, false],
  ['for an error of its own', '', null, true, true],
])('a field is drawn as wrong %s', (_, value, groupError, touched, isWrong) => {
  const phone = new FormControl(value, Validators.required);
  new FormGroup({ phone }, () => (groupError ? { [groupError]: true } : null));
  if (touched) phone.markAsTouched();
  expect(new CrossFieldErrorMatcher('phoneInvalid').isErrorState(phone)).toBe(isWrong);
});
