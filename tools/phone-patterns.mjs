// Writes the patterns of mobile numbers anew once the package with the numbering plans is another one. All commands see to it first.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Metadata } from 'libphonenumber-js/core';
import plans from 'libphonenumber-js/mobile/metadata';

const folder = join(import.meta.dirname, '../src/app/model/forms');
const target = join(folder, 'country-phone-reg.ts');

/** National prefixes that are no longer in force, but that people go on writing. */
const FORMER_PREFIXES = { LT: '8', MX: '01', UZ: '8' };

function patternOf(region, callingCode) {
  const plan = new Metadata(plans);
  plan.selectNumberingPlan(region === '001' ? callingCode : region);
  // The smallest plans don't tell mobile numbers from others.
  const mobile = plan.type('MOBILE')?.pattern() ?? plan.nationalNumberPattern();
  const prefixes = [plan.numberingPlan.nationalPrefix(), FORMER_PREFIXES[region]].filter(Boolean);
  return `^${prefixes.length ? `(?:${prefixes.join('|')})?` : ''}(${mobile})$`;
}

const codes = readFileSync(join(folder, 'country-calling-codes.ts'), 'utf8');
const rows = [...codes.matchAll(/(\w+|'\d+'): '(\d+)'/g)].map(([, key, callingCode]) => {
  const pattern = patternOf(key.replaceAll("'", ''), callingCode);
  return `  ${key}: '${pattern.replaceAll('\\', '\\\\')}',\n`;
});

const text = `// Written by tools/phone-patterns.mjs from the numbering plans in libphonenumber-js. Update that package instead of changing it here.

/** Mobile numbers by region: the national prefix may stand first, the number itself is the first group. */
// prettier-ignore
export const countryPhoneReg: Record<string, string | undefined> = {
${rows.join('')}};
`;
if (text !== readFileSync(target, 'utf8')) writeFileSync(target, text);
