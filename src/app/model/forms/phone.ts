import { countryCallingCodes } from './country-calling-codes';
import { countryPhoneReg } from './country-phone-reg';

const DEFAULT_REGION = 'HK';
const DEFAULT_CALLING_CODE = '852';

/** Lengths of numbers by calling code, for regions without a pattern. */
const phoneLengths: Record<string, string | undefined> = {
  852: '8',
  853: '8',
  65: '8',
  60: '10',
  886: '10',
  86: '11',
  62: '8-12',
  33: '7-14',
  61: '8-9',
  673: '6-7',
};

/** How a number was written: with its calling code, and with a sign between the two. */
export interface WrittenPhone {
  isSeparate?: boolean;
  isIncludingCode?: boolean;
  separateSymbol?: string;
  noCodePhone?: string;
}

const ownValue = (table: Record<string, string | undefined>, key: string): string | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined;

export function getCountryCallingCode(region = DEFAULT_REGION): string {
  return ownValue(countryCallingCodes, region) ?? DEFAULT_CALLING_CODE;
}

/** "8", or a range such as "8-12". */
export function getPhoneLength(region?: string): string | undefined {
  return phoneLengths[getCountryCallingCode(region)];
}

export function findCountryByCodes(code: string): string {
  return (
    Object.keys(countryCallingCodes).find((region) => countryCallingCodes[region] === code) ?? DEFAULT_REGION
  );
}

/** A pattern from the form's settings decides alone; otherwise the number must be a mobile one of the region. */
export function isPhoneValid(phone: string, region = DEFAULT_REGION, pattern?: string | null): boolean {
  const regionPattern = pattern || ownValue(countryPhoneReg, region);
  if (regionPattern) {
    return new RegExp(regionPattern).test(phone);
  }
  const code = getCountryCallingCode(region);
  const [min, max] = (getPhoneLength(region) ?? '').split('-').map(Number);
  if (!min || !/^\d+$/.test(phone)) {
    return false;
  }
  const length = phone.length;
  return max
    ? min <= length && length <= max
    : length === min || (phone.startsWith(code) && length === min + code.length);
}

/** What people write between the digits, also on a Japanese keyboard, and what copying a number brings along unseen. */
const gaps = /[\s()\p{Pd}\p{Cf}\u2212\u30fc]/gu;

const withoutGaps = (typed: string): string => typed.normalize('NFKC').replace(gaps, '');

/** The digits of a number, without the calling code that the form has beside it. Anything else stays as it was typed. */
export function plainDigits(typed: string, callingCode?: string | null): string {
  const code = callingCode?.replace(/\D/g, '');
  const digits = withoutGaps(typed).replace(code ? new RegExp(`^(?:\\+|00)${code}`) : '', '');
  return /^\d*$/.test(digits) ? digits : typed;
}

/** A code that came in a message is often copied with all of it: the run that is as long as the code counts. */
export function codeIn(typed: string, length: number): string {
  const run = new RegExp(`(?:^|\\D)(\\d{${length}})(?!\\d)`);
  const found = run.exec(typed.normalize('NFKC')) ?? run.exec(withoutGaps(typed));
  return found ? found[1] : plainDigits(typed);
}

export function isPhoneIncludingCode(phone: string, region = DEFAULT_REGION): WrittenPhone {
  if (isPhoneValid(phone, region)) {
    return { isSeparate: false, isIncludingCode: false, separateSymbol: '', noCodePhone: phone };
  }
  const [, separateSymbol, noCodePhone] =
    new RegExp(`^\\+?${getCountryCallingCode(region)}(\\D?)(\\d+)$`).exec(phone) ?? [];
  return noCodePhone && isPhoneValid(noCodePhone, region)
    ? { isSeparate: !!separateSymbol, isIncludingCode: true, separateSymbol, noCodePhone }
    : {};
}

/** The national number without its prefix; a number that doesn't fit stays as it is. */
export function getSanitizePhone(phone: string, region = DEFAULT_REGION): string {
  const pattern = ownValue(countryPhoneReg, region);
  return (pattern && new RegExp(pattern).exec(phone)?.[1]) || phone;
}

/** "+44" gives GB, GG, IM and JE. */
export function regionsOfCallingCode(countryCode: string | null | undefined): string[] {
  // Some lists write them with blanks.
  const code = countryCode?.replace(/\s/g, '');
  return Object.keys(countryCallingCodes).filter((region) => `+${countryCallingCodes[region]}` === code);
}

/** Countries share calling codes: a mobile number of any of them will do. */
export function isPhoneOfCode(phone: string, countryCode?: string | null, pattern?: string | null): boolean {
  return regionsOfCallingCode(countryCode).some((region) => isPhoneValid(phone, region, pattern));
}

/** Without the prefix for calls at home. A number that fits no country with the calling code stays as it was typed: it may be right. */
export function getPhone(phone: string, countryCode: string | undefined): string {
  const region = regionsOfCallingCode(countryCode).find((each) => isPhoneValid(phone, each));
  return region ? getSanitizePhone(phone, region) : phone;
}

/** A number and the calling code to dial before it. */
export interface DialledPhone {
  countryCode?: string;
  phone: string;
}

/** A number that begins with "+" or "00" brings its calling code along. */
export function phoneWithCode(typed: string): Required<DialledPhone> | null {
  const digits = /^(?:\+|00)(\d+)$/.exec(withoutGaps(typed))?.[1] ?? '';
  // No code begins like another.
  const code = Object.values(countryCallingCodes).find((each) => each && digits.startsWith(each));
  return code ? { countryCode: `+${code}`, phone: getPhone(digits.slice(code.length), `+${code}`) } : null;
}

/** The number as the backend takes it; the given code counts for one without its own. */
export function dialledPhone(typed: string, countryCode?: string): DialledPhone {
  return phoneWithCode(typed) ?? { countryCode, phone: getPhone(typed, countryCode) };
}
