import examples from 'libphonenumber-js/mobile/examples';
import { countryCallingCodes } from './country-calling-codes';
import { countryPhoneReg } from './country-phone-reg';
import {
  codeIn,
  dialledPhone,
  findCountryByCodes,
  getCountryCallingCode,
  getSanitizePhone,
  isPhoneIncludingCode,
  isPhoneOfCode,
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

it('takes a mobile number of every region', () => {
  const regions = Object.keys(examples) as (keyof typeof examples)[];
  expect(regions.length).toBeGreaterThan(240);
  expect(regions.filter((region) => !isPhoneValid(examples[region], region))).toEqual([]);
});

it.each([
  ['+65', ['80701234', '89601234', '89991234', '91234567']],
  ['+1', ['6452012345', '3292012345', '4167365000', '7877365000']],
  ['+852', ['47001234', '44901234', '70501234']],
  ['+ 852', ['91234567']],
  ['+61', ['0493712345', '0454212345']],
  ['+44', ['07400123456', '07797712345', '07624412345', '07781123456']],
  ['+81', ['06012341234']],
  ['+971', ['0531234567']],
])('takes newer numbers with %s, and those of all its countries: %j', (code, phones) => {
  expect(phones.filter((phone) => !isPhoneOfCode(phone, code))).toEqual([]);
});

it.each([
  ['+60', '0123456789', '+60', '123456789'],
  ['+44', '07400123456', '+44', '7400123456'],
  ['+1', '12127365000', '+1', '2127365000'],
  ['+999', '0123456789', '+999', '0123456789'],
  [undefined, '0123456789', undefined, '0123456789'],
  // A guest from abroad
  ['+65', '+44 (0)7400 123456', '+44', '7400123456'],
  ['+65', '0044 7400 123456', '+44', '7400123456'],
  ['+65', '+1 212-736-5000', '+1', '2127365000'],
  ['+65', '+65 8123 4567', '+65', '81234567'],
  ['+65', '+', '+65', '+'],
])('with %s in front, dials %s as %s %s', (code, typed, countryCode, phone) => {
  expect(dialledPhone(typed, code)).toEqual({ countryCode, phone });
});

it.each([
  ['123456', '123456'],
  [' 123 456 ', '123456'],
  ['Your code is 123456', '123456'],
  ['<#> 2026 Forkly: your code is 123-456. It is good for 10 minutes.', '123456'],
  ['123456 is your code. Call 61234567 for help.', '123456'],
  ['１２３４５６です', '123456'],
  ['12345', '12345'],
  ['1234567', '1234567'],
  ['Call 61234567', 'Call 61234567'],
])('in "%s" finds the code %s', (copied, code) => {
  expect(codeIn(copied, 6)).toBe(code);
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
    ['a.b@mail.example', 'sara.webster@mail.example', 'Tom.Webb@my.web.example'],
    ['a@b@mail.example', '.a@mail.example', 'a@mail.exa1', 'a@mail..example', 'a@mail.web', ''],
  ],
  ['cvvValidator', ['', '123', '1234'], ['12', '12345']],
  [
    'emojiValidator',
    [
      '',
      'Ann',
      '😀@mail.example',
      'さくら、お誕生日おめでとう！',
      '生日快樂。',
      '생일 축하해요~',
      'Café № 7 ©',
    ],
    ['Ann 😀', '♥', '🇸🇬', '👨‍👩‍👧', 'a@xn--mail.example'],
  ],
  [
    'cardHolderNameValidator',
    ['Ann Lee', 'Zoë', "ANNE-MARIE O'BRIEN", 'RAVI S/O KUMAR', 'MOHD. ALI', 'TAN, MEI'],
    ['Ann 3', '李', 'ANN/', 'A//B', '/ANN', '</b>'],
  ],
  ['isEmptyOrWhiteSpaceValidator', ['', ' a '], ['  ']],
  ['maxDate', [{ dayDate: 30, monthDate: 3 }], [{ dayDate: 31, monthDate: 3 }]],
])('%s', (name, accepted, refused) => {
  const validate = validators[name] as (control: { value: unknown }) => unknown;
  expect(accepted.filter((value) => validate({ value }) !== null)).toEqual([]);
  expect(refused.filter((value) => validate({ value }) === null)).toEqual([]);
});
