import { FormControl, FormGroup, Validators } from '@angular/forms';
import {
  optionalPasswordFormatValidator,
  passwordMatchValidator,
  patternsOfField,
  phoneGroupValidator,
  regexMapValidator,
} from './member-validators';

it('takes no password, or one with a letter and a digit', () => {
  const refused = ['', 'abcdefg1', 'ABCDEFG1', 'abcdefgh', 'Abcdefgh', '12345678'].filter((value) =>
    optionalPasswordFormatValidator({ value }),
  );
  expect(refused).toEqual(['abcdefgh', 'Abcdefgh', '12345678']);
});

it('follows both passwords, whichever is changed', () => {
  const [password, confirm] = ['abc1', 'abc'].map((value) => new FormControl(value, Validators.minLength(8)));
  const form = new FormGroup({ password, confirm }, passwordMatchValidator);
  expect([form.errors, confirm.errors]).toEqual([{ passwordNotMatch: true }, { passwordNotEqual: true }]);
  password.setValue('abc');
  expect([form.errors, confirm.errors, form.valid]).toEqual([null, null, false]);
});

it.each([
  [{ name: 'card', regex: '{"digits":"^\\\\d+$","short":"^.{4}$"}' }, 'x', { digits: true }],
  [{ name: 'card', regex: '{"digits":"^\\\\d+$","short":"^.{4}$"}' }, '1', { short: true }],
  [{ name: 'card', regex: '[1]' }, '2', { 'card-regex': true }],
  [{ name: 'card', regex: '[1]' }, '', null],
  [{ name: 'firstName' }, 'Ann!', { 'no-punctuation': true }],
  [{ name: 'lastName' }, 'Featherstone', { 'limit-character': true }],
  [{ name: 'lastName' }, "O'Briën", null],
  [{ name: 'lastName' }, 's/o Ravi', null],
  [{ name: 'lastName' }, 'Tan, J.', null],
  [{ name: 'lastName' }, '/Tan', { 'no-punctuation': true }],
  [{ name: 'nickname' }, 'Ann!', null],
])('the field %j finds in "%s": %j', (field, value, errors) => {
  expect(regexMapValidator(patternsOfField(field, 8))({ value })).toEqual(errors);
});

describe('a phone with its calling code', () => {
  const byCode = '{"+65-phone-regex":"^1$","late +65-phone-regex":"^6\\\\d{7}$"}';

  it.each([
    ['+65', '81234567', undefined, true],
    ['+65', '61234567', undefined, false],
    ['+65', '', undefined, true],
    ['+1', '4165550123', undefined, true],
    ['+65', '61234567', byCode, true],
    ['+65', '81234567', byCode, false],
    ['+852', '91234567', byCode, true],
    ['+852', '123', '^\\d{3}$', true],
    ['+999', '123', '^\\d{3}$', false],
  ])('%s %s under the pattern %s: %s', (code, number, regex, isValid) => {
    const form = new FormGroup(
      { countryCode: new FormControl({ value: code, disabled: true }), phone: new FormControl(number) },
      phoneGroupValidator([{ name: 'phone', regex }]),
    );
    expect(form.errors).toEqual(isValid ? null : { phoneInvalid: true });
  });

  it('is not checked without a list of fields', () => {
    const controls = { countryCode: new FormControl('+65'), phone: new FormControl('1') };
    expect(new FormGroup(controls, phoneGroupValidator(undefined)).valid).toBe(true);
  });
});
