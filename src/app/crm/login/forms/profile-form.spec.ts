import type { FormFieldRecord } from '../../../model/forms/form-fields';
import { ProfileForm, type ProfileOptions } from './profile-form';

const fields: FormFieldRecord[] = [
  { name: 'firstName', input: 'text', required: true, editable: true },
  { name: 'password', input: 'password', editable: true },
  { name: 'promoCode', input: 'text', editable: true },
  { name: 'nickname', input: 'text', editable: true, regex: '^[a-z]+$' },
  { name: 'email', input: 'email', editable: false },
  { name: 'phone', input: 'phone', editable: false },
  { name: 'birthdate', input: 'date', editable: false },
];
const prefilled = { firstName: 'Mei', email: 'm@mail.example', countryCode: '+65', phone: '123' };

const make = (options: Partial<ProfileOptions> = {}) =>
  new ProfileForm(fields, { purpose: 'edit', prefilled, skipDay: true, ...options });

it.each<[Partial<ProfileOptions>, object]>([
  [{}, { firstName: 'Mei', nickname: '', birthdate: '1990-03-01' }],
  [{ skipDay: false }, { firstName: 'Mei', nickname: '', birthdate: '1990-03-31' }],
  [{ purpose: 'register' }, { ...prefilled, promoCode: '', nickname: '', birthdate: '1990-03-01' }],
])('with %j it sends %j', (options, values) => {
  const form = make(options);
  form.group.patchValue({ birthdate: new Date(1990, 2, 31) });
  expect(form.values()).toEqual(values);
});

it.each([
  ['1990-03-31', '1990-03-14'],
  ['1990-04-14', '1990-04-01'],
])('a picker of months that stands at %s makes %s of 1990-03-14', (picked, sent) => {
  const dates = fields.map((field) => ({ ...field, editable: true }));
  const saved = { ...prefilled, birthdate: '1990-03-14' };
  const form = new ProfileForm(dates, { purpose: 'edit', prefilled: saved, skipDay: true });
  expect(form.values()['birthdate']).toBe('1990-03-14');
  form.group.patchValue({ birthdate: new Date(`${picked}T00:00`) });
  expect(form.values()['birthdate']).toBe(sent);
});

it('lets a fixed field be filled once, and keeps those that have a value locked', () => {
  const form = make();
  form.lock('phone', false);
  expect(form.oneTimeFields.map(({ name }) => name)).toEqual(['birthdate']);
  expect(Object.keys(form.group.value)).toEqual(['firstName', 'nickname', 'birthdate']);
  expect(form.group.valid).toBe(true);
});

it.each([
  ['firstName', '  ', 'empty-or-white-space-only'],
  ['firstName', 'Mei; Lin', 'no-punctuation'],
  ['firstName', 'Meilin', 'limit-character'],
  ['nickname', 'M3', 'nickname-regex'],
])('refuses the %s %j with %s', (name, value, error) => {
  const { group } = make({ maxCharName: 5 });
  group.patchValue({ [name]: value });
  expect(group.hasError(error, name)).toBe(true);
});

it('takes what is on record, which may be older than the rules', () => {
  const { group } = make({ prefilled: { firstName: 'Mei (3)', nickname: 'M3' }, maxCharName: 5 });
  expect(group.valid).toBe(true);
  group.patchValue({ nickname: 'M4' });
  expect(group.valid).toBe(false);
});

it.each([
  ['123', false],
  ['', false],
  ['91234567', true],
])('a code can go to the phone %j: %s', (phone, isValid) => {
  expect(make({ purpose: 'register', prefilled: { ...prefilled, phone } }).hasValidContact('phone')).toBe(
    isValid,
  );
});
