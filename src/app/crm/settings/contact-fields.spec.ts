import type { FormFieldRecord } from '../../model/forms/form-fields';
import { contactValues, generateForm } from './contact-fields';

const phone = { name: 'phone', input: 'phone' };

it.each<[string, FormFieldRecord, Record<string, string>, boolean]>([
  ['a British mobile number', phone, { countryCode: '+44', phone: '7400123456' }, true],
  ['an American number', phone, { countryCode: '+1', phone: '2015550123' }, true],
  ['a short number', phone, { countryCode: '+65', phone: '812' }, false],
  ['a number without a calling code', phone, { phone: '81234567' }, false],
  ['an optional phone left empty', phone, { countryCode: '+65' }, true],
  [
    "a number against the brand's pattern",
    { ...phone, name: 'tel', regex: '{"+65-phone-regex":"^9"}' },
    { countryCode: '+65', phone: '81234567' },
    false,
  ],
  ['capitals in an address', { name: 'mail', input: 'email' }, { mail: 'Al@b.com' }, false],
  ['capitals after its last dot', { name: 'mail', input: 'email' }, { mail: 'al@b.COM' }, true],
  [
    'a value that only starts like the pattern',
    { name: 'n', input: 'text', regex: 'a|b' },
    { n: 'ax' },
    false,
  ],
])('judges %s', (_, field, values, isValid) => {
  expect(generateForm([field], values).valid).toBe(isValid);
});

it('accepts a number once its calling code is corrected', () => {
  const form = generateForm([phone], { countryCode: '+65', phone: '7400123456' });
  expect(form.hasError('phoneInvalid', 'phone')).toBe(true);
  form.controls['countryCode'].setValue('+44');
  expect(form.valid).toBe(true);
});

it('sends days without zeros, and a store name only with its store', () => {
  const fields = [
    { name: 'day', input: 'date' },
    { name: 'storeId', input: 'storeList' },
  ];
  const stores = [{ id: 101, name: 'Marina' }];
  const form = generateForm(fields, { day: new Date(2024, 2, 5), storeId: 101 });
  expect(contactValues(fields, form, stores)).toEqual({ day: '2024-3-5', storeId: 101, storeName: 'Marina' });
  form.setValue({ day: '', storeId: '' });
  expect(contactValues(fields, form, stores)).toEqual({ day: null, storeId: '', storeName: '' });
});
