import type { FormFieldRecord } from './form-fields';
import { isPhoneOfCode } from './phone';
import {
  type ControlLike,
  type FormErrors,
  confirmPasswordFormatValidator,
  isEmailValid,
  isEmptyInputValue,
  nameDefaultRegex,
  parseRegex,
  passwordFormatValidator,
} from './validators';

/** What the checks need of a form group. They ask the controls: the group's value lacks the disabled ones. */
export interface GroupLike {
  get(name: string): { value: unknown; setErrors(errors: FormErrors): void } | null;
}

type PatternField = Pick<FormFieldRecord, 'name' | 'regex'>;

export function optionalPasswordFormatValidator(control: ControlLike): FormErrors {
  return isEmptyInputValue(control.value) ? null : passwordFormatValidator(control);
}

/** For a group with `password` and `confirm`. Its verdict replaces whatever the checks of `confirm` found. */
export function passwordMatchValidator(group: GroupLike): FormErrors {
  const confirm = group.get('confirm');
  const isEqual = group.get('password')?.value === confirm?.value;
  confirm?.setErrors(isEqual ? null : { passwordNotEqual: true });
  return isEqual ? null : { passwordNotMatch: true };
}

/** Reports the first pattern that the value does not match, under its key. */
export function regexMapValidator(patterns: Record<string, RegExp>): (control: ControlLike) => FormErrors {
  return ({ value }) => {
    if (isEmptyInputValue(value)) return null;
    const failed = Object.keys(patterns).find((key) => String(value).search(patterns[key]) < 0);
    return failed === undefined ? null : { [failed]: true };
  };
}

/** What the app has filled in itself is right as it stands. */
export function exceptFilledIn<C extends ControlLike, E>(
  filledIn: unknown,
  check: (control: C) => E,
): (control: C) => E | null {
  return (control) => (control.value === filledIn ? null : check(control));
}

/** The patterns of a field for `regexMapValidator`. Names without one of their own get the usual ones. */
export function patternsOfField(
  { name, regex }: PatternField,
  maxCharName?: number | null,
): Record<string, RegExp> {
  if (regex) return parseRegex(patternRecord(regex) ?? { [`${name}-regex`]: regex });
  return name === 'firstName' || name === 'lastName' ? nameDefaultRegex(maxCharName) : {};
}

/** For a group with `countryCode` ("+65") and `phone`; the error "phoneInvalid" stands on the group. */
export function phoneGroupValidator(
  fields: readonly PatternField[] | null | undefined,
): (group: GroupLike) => FormErrors {
  return (group) => {
    const phone = group.get('phone')?.value;
    if (!fields || isEmptyInputValue(phone)) return null;
    const countryCode = String(group.get('countryCode')?.value);
    const pattern = phonePattern(fields, countryCode);
    return isPhoneOfCode(String(phone), countryCode, pattern) ? null : { phoneInvalid: true };
  };
}

/** The same check by the regions' own rules, whatever pattern the brand has. */
export const regionPhoneValidator = phoneGroupValidator([]);

/** The brand's own pattern for the numbers of a calling code, when it has one. */
export function phonePattern(fields: readonly PatternField[], countryCode: string): string | undefined {
  const regex = fields.find(({ name }) => name === 'phone')?.regex;
  const byKey = regex && patternRecord(regex);
  if (!byKey) return regex;
  return Object.entries(byKey)
    .filter(([key]) => key.includes(`${countryCode}-phone-regex`))
    .at(-1)?.[1];
}

function patternRecord(regex: string): Record<string, string> | null {
  try {
    const parsed: unknown = JSON.parse(regex);
    // "[1]" and "null" are JSON too, but meant as patterns.
    return parsed && typeof parsed === 'object' && !Array.isArray(parsed)
      ? (parsed as Record<string, string>)
      : null;
  } catch {
    return null;
  }
}

/** The checks of the member forms under one name. */
export const CrmFormValidators = {
  isEmailValid,
  optionalPasswordFormatValidator,
  confirmPasswordFormatValidator,
  passwordMatchValidator,
  regexMapValidator,
  phoneGroupValidator,
};
