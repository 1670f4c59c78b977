import { countryCallingCodes } from './country-calling-codes';
import { countryPhoneReg } from './country-phone-reg';
import {
  findCountryByCodes,
  getCountryCallingCode,
  getPhone,
  getSanitizePhone,
  isPhoneIncludingCode,
  isPhoneValid,
} from './phone';
import * as validators from './validators';

it('knows every region by its calling code and its mobile numbers', () => {
  expect(Object.keys(countryCallingCodes)).toHaveLength(246);
  expect(Object.keys(countryPhoneReg)).toEqual(Object.keys(countryCallingCodes));
  expect([getCountryCallingCode('TW'), getCountryCallingCode('nowhere'), findCountryByCodes('65')]).toEqual([
    '886',
    '852',
    'SG',
  ]);
});

it.each([
  ['91234567', 'HK', true],
  ['85291234567', 'HK', false],
  ['13812345678', 'CN', true],
  ['013812345678', 'CN', true],
  ['2025550123', 'US', true],
  ['91234567', 'toString', true],
  ['9123456', 'XX', false],
])('phone %s in %s: %s', (phone, region, valid) => {
  expect(isPhoneValid(phone, region)).toBe(valid);
});

it.each([
  ['+60', '0123456789', '123456789'],
  ['+999', '0123456789', '0123456789'],
  [undefined, '0123456789', '0123456789'],
])('posts a number with the calling code %s: %s as %s', (code, typed, posted) => {
  expect(getPhone(typed, code)).toBe(posted);
});

it('finds the national number', () => {
  expect(getSanitizePhone('0123456789', 'MY')).toBe('123456789');
  expect(getSanitizePhone('12', 'MY')).toBe('12');
  expect(isPhoneIncludingCode('+852-91234567')).toMatchObject({ isSeparate: true, noCodePhone: '91234567' });
});

it.each<[keyof typeof validators, unknown[], unknown[]]>([
  ['passwordFormatValidator', ['abc123', 'ABC123'], ['abcdef', '123456', '']],
  ['phoneValidator', ['', '12345678'], ['1234567', '1234567a']],
  ['emailValidator', ['', 'a.b@mail.example'], ['a.b@mail', 'a@b@mail.example']],
  [
    'emailFormatValidator',
    ['a.b@mail.example'],
    ['a@b@mail.example', '.a@mail.example', 'a@mail.exa1', 'a@mail..example', ''],
  ],
  ['cvvValidator', ['', '123', '1234'], ['12', '12345']],
  ['emojiValidator', ['', 'Ann', '😀@mail.example'], ['Ann 😀', 'a@xn--mail.example']],
  ['cardHolderNameValidator', ['Ann Lee', 'Zoë', "ANNE-MARIE O'BRIEN"], ['Ann 3', '李']],
  ['isEmptyOrWhiteSpaceValidator', ['', ' a '], ['  ']],
  ['maxDate', [{ dayDate: 30, monthDate: 3 }], [{ dayDate: 31, monthDate: 3 }]],
])('%s', (name, accepted, refused) => {
  const validate = validators[name] as (control: { value: unknown }) => unknown;
  expect(accepted.filter((value) => validate({ value }) !== null)).toEqual([]);
  expect(refused.filter((value) => validate({ value }) === null)).toEqual([]);
});
