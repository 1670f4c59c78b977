import { contactTypeOf } from './contact-type';

it.each([
  ['', 'firstName email', undefined, 'email'],
  ['', 'phone email', undefined, 'phone'],
  ['email', 'phone email', undefined, 'email'],
  ['email', 'firstName phone', undefined, 'phone'],
  ['email', '', undefined, 'email'],
  ['', 'email', 'phone', 'phone'],
])('codes of the type %j, fields %j, asked for %s: %s', (verificationType, names, asked, expected) => {
  const regFields = names.split(' ').map((name) => ({ name }));
  expect(contactTypeOf({ crm: { verificationType }, form: { regFields } }, asked)).toBe(expected);
});
