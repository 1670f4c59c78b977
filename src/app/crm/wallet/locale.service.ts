import { Injectable } from '@angular/core';
import { countryCallingCodes } from '../../model/forms/country-calling-codes';
import { countryTable } from './country-table';

export interface Country {
  name: string;
  alpha2Code: string;
  alpha3Code: string;
  numericCode?: string;
  /** With its "+", which stands alone for an island without phones. */
  callingCode: string;
}

/** Places that have a calling code, but no numbers to check. */
const moreCallingCodes: Record<string, string | undefined> = { AQ: '672', GS: '500', PN: '64' };

const given = (field: string) => (field === '---' ? undefined : field);

/** Countries and their currencies, by alpha-2 code. */
@Injectable({ providedIn: 'root' })
export class LocaleService {
  readonly supportedCountries = 'HK SG MY TW CN AU CA FR ID MO BE TH PH US'.split(' ');
  readonly countryMap = new Map<string, Country>();
  readonly currencyMap = new Map<string, string>();

  constructor() {
    for (const row of countryTable.trim().split(/[|\n]/)) {
      const [alpha2Code, alpha3Code, numeric, currency, ...words] = row.split(' ');
      const callingCode = `+${countryCallingCodes[alpha2Code] ?? moreCallingCodes[alpha2Code] ?? ''}`;
      const name = words.join(' ');
      this.countryMap.set(alpha2Code, {
        name,
        alpha2Code,
        alpha3Code,
        numericCode: given(numeric),
        callingCode,
      });
      this.currencyMap.set(alpha2Code, given(currency) ?? '');
    }
  }

  getCountry(code: string): Country | undefined {
    return this.countryMap.get(code);
  }

  getCurrency(code: string): string | undefined {
    return this.currencyMap.get(code);
  }

  getSupportedCountires(): Country[] {
    return this.supportedCountries.flatMap((code) => this.getCountry(code) ?? []);
  }
}
