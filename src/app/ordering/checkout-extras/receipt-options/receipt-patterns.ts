import { type FormErrors, isEmptyInputValue, isValidJson, parseRegex } from '../../../model/forms/validators';

/** The number of a mobile carrier, as the tax office gives it out. */
const CARRIER = /\/[A-Z0-9+-]{7}$/;

/** `regex` is one pattern, or the text of a JSON record from error name to pattern. The first that fails gives the error. */
export function regexValidator(
  name: string,
  regex: string | undefined,
  { value }: { value: unknown },
): FormErrors {
  if (isEmptyInputValue(value)) return null;
  const failed = Object.entries(patternsOf(name, regex)).find(([, pattern]) => !pattern.test(String(value)));
  return failed ? { [failed[0]]: true } : null;
}

function patternsOf(name: string, regex?: string): Record<string, RegExp> {
  const error = `invalid-format-${name}`;
  if (name === 'carrier') return { [error]: CARRIER };
  if (!regex) return {};
  return parseRegex(isValidJson(regex) ? (JSON.parse(regex) ?? {}) : { [error]: regex });
}
