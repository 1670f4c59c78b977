import { countryCallingCodes } from './country-calling-codes';

/** Numbers without a country, and two islands that have no picture of their own. */
const withoutFlag = ['001', 'AC', 'TA'];

/** The picture of a region's flag, when there is one. */
export function flagOf(region: string | null | undefined): string | null {
  const code = region?.toUpperCase() ?? '';
  const hasFlag = Object.hasOwn(countryCallingCodes, code) && !withoutFlag.includes(code);
  return hasFlag ? `assets/images/flags/${code.toLowerCase()}.svg` : null;
}
