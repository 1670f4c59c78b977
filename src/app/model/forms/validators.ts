/** What the validators need of a form control. */
export interface ControlLike {
  value: unknown;
  root?: { value: unknown };
}

export type FormErrors = Record<string, true | string> | null;

const textOf = (value: unknown): string => (value === null || value === undefined ? '' : String(value));

function check(isValid: boolean, error: string, message: true | string = true): FormErrors {
  return isValid ? null : { [error]: message };
}

// Texts

export function isEmptyInputValue(value: unknown): boolean {
  return value === null || value === undefined || value === '';
}

export function isEmptyOrWhiteSpace(text: string | null | undefined): boolean {
  return !text?.trim();
}

/** A digit with a small or a capital letter beside it. */
export function isPasswordVaild(text: string | null | undefined): boolean {
  return !!text && /\d/.test(text) && /[a-zA-Z]/.test(text);
}

export function isPhoneNumberVaild(text: string | null | undefined): boolean {
  return /^\d{8,}$/.test(text?.trim() ?? '');
}

export function isNameVaild(text: string | null | undefined): boolean {
  return /^[A-Za-z\s]*$/.test(text ?? '');
}

export function isCardNameVaild(text: string | null | undefined): boolean {
  return !text || (/[A-Za-z]/.test(text) && isPersonName(text));
}

export function isCvvVaild(text: string | null | undefined): boolean {
  return !text || /^\d{3,4}$/.test(text);
}

export function isUnitNumberFormat(text: string): boolean {
  return /^[A-Za-z0-9 /-]*$/.test(text);
}

export function asLetter(text: string): boolean {
  return /[A-Za-z]/.test(text);
}

export function hasNumber(text: string): boolean {
  return /\d/.test(text);
}

export function onlyHasNumber(text: string): boolean {
  return /^\d+$/.test(text);
}

const mailWord = "[a-z0-9!#$%&'*+/=?^_`{|}~-]+";
const domainLabel = '[a-z0-9](?:[a-z0-9-]*[a-z0-9])?';
const mailAddress = new RegExp(`${mailWord}(?:\\.${mailWord})*@(?:${domainLabel}\\.)+${domainLabel}`);

/** Catches typing errors that a look at the form of the address alone would miss. */
export function isEmailValid(text: string | null | undefined): boolean {
  const mail = text?.toLowerCase() ?? '';
  const lastPart = mail.slice(mail.lastIndexOf('.') + 1);
  return (
    mail.split('@').length === 2 &&
    mailAddress.test(mail) &&
    !mail.endsWith('.web') &&
    !mail.includes('..') &&
    !mail.startsWith('.') &&
    !(mail.includes('<') && mail.indexOf('>') === mail.length - 1) &&
    mail.indexOf(')') !== mail.length - 1 &&
    !(/\d$/.test(mail) && lastPart.length >= 4)
  );
}

export function isValidJson(text: string): boolean {
  try {
    return typeof JSON.parse(text) === 'object';
  } catch {
    return false;
  }
}

/** A text of these characters, in which "/" joins letters, as in "Ravi s/o Kumar", and "@" names, as in "Nurul @ Siti". */
function namePattern(characters: string): RegExp {
  return new RegExp(`^(?:${characters}|\\p{L}/(?=\\p{L})|\\s@\\s(?=\\p{L}))*$`, 'u');
}

/** Names have letters of every script, and what joins or shortens them in "O'Brien", "Mohd. Ali", "Anne-Marie" and "ジョン・スミス". */
const nameCharacter = "[\\p{L}\\p{M}\\s.,·・'‘’´`-]";

export function isPersonName(text: string): boolean {
  return namePattern(nameCharacter).test(text);
}

/** False for what would be markup, or a path, on a receipt. */
export function isPlainName(text: string): boolean {
  return namePattern('[^\\\\<>/]').test(text) && !text.includes('%3');
}

/** Patterns of a name field by the error that each reports. */
export function nameDefaultRegex(limit?: number | null): Record<string, RegExp> {
  const { source } = namePattern(nameCharacter);
  return {
    'no-punctuation': namePattern('[^;~!@#$%^&*()_+=[\\]{}|\\\\:<>?/"`]'),
    ...(limit && { 'limit-character': new RegExp(`(?=^.{1,${limit}}$)${source}`, 'u') }),
  };
}

export function parseRegex(patterns: Record<string, string>): Record<string, RegExp> {
  return Object.fromEntries(Object.entries(patterns).map(([name, pattern]) => [name, new RegExp(pattern)]));
}

// Form controls

const formValue = (control: ControlLike, name: string): unknown =>
  (control.root?.value as Record<string, unknown> | undefined)?.[name];

export function passwordFormatValidator({ value }: ControlLike): FormErrors {
  return check(isPasswordVaild(textOf(value)), 'invalidPassword');
}

export function confirmPasswordFormatValidator(control: ControlLike): FormErrors {
  return check(control.value === formValue(control, 'password'), 'passwordNotEqual');
}

export function confirmEmailFormatValidator(control: ControlLike): FormErrors {
  return check(control.value === formValue(control, 'email'), 'emailNotMatch');
}

export function phoneValidator({ value }: ControlLike): FormErrors {
  const isValid = isEmptyInputValue(value) || isPhoneNumberVaild(textOf(value));
  return check(isValid, 'mobile phone invaild', 'phone number invaild');
}

const mailPattern =
  /^(([^<>()[\]\\.,;:\s@"]+(\.[^<>()[\]\\.,;:\s@"]+)*)|(".+"))@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}])|(([a-zA-Z\-0-9]+\.)+[a-zA-Z]{2,}))$/;

export function emailValidator({ value }: ControlLike): FormErrors {
  return check(isEmptyInputValue(value) || mailPattern.test(textOf(value)), 'email');
}

export function emailFormatValidator({ value }: ControlLike): FormErrors {
  return check(isEmailValid(textOf(value)), 'email format', 'email invaild');
}

export function firstNameFormatValidator({ value }: ControlLike): FormErrors {
  return check(isNameVaild(textOf(value)), 'first name format', 'first name is english and space');
}

export function lastNameFormatValidator({ value }: ControlLike): FormErrors {
  return check(isNameVaild(textOf(value)), 'last name format', 'first name is english and space');
}

export function cardHolderNameValidator({ value }: ControlLike): FormErrors {
  return check(isCardNameVaild(textOf(value)), 'pattern');
}

export function cvvValidator({ value }: ControlLike): FormErrors {
  return check(isCvvVaild(textOf(value)), 'pattern');
}

// Flags are pairs of letters. The two signs of ownership count as pictures, too, but stand in names.
const emojis = /(?![©®])\p{Extended_Pictographic}|\p{Regional_Indicator}/u;

export function emojiValidator({ value }: ControlLike): FormErrors {
  const text = textOf(value);
  const isRefused = text.includes('@')
    ? text.slice(text.lastIndexOf('@')).includes('xn--')
    : emojis.test(text);
  return check(!isRefused, 'noEmojis');
}

export function isEmptyOrWhiteSpaceValidator({ value }: ControlLike): FormErrors {
  const text = textOf(value);
  return check(!text || !isEmptyOrWhiteSpace(text), 'empty-or-white-space-only');
}

/** For a group with a day and a month, which counts from 0. */
export function maxDate({ value }: ControlLike): FormErrors {
  const { dayDate, monthDate } = (value ?? {}) as { dayDate?: number | string; monthDate?: number | string };
  const days = new Date(new Date().getFullYear(), Number(monthDate) + 1, 0).getDate();
  return check(!(Number(dayDate) > days), 'dateMaximum');
}
