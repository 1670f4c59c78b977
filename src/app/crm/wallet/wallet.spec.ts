import { LocaleService } from './locale.service';
import { createTopUpBody, insertAdditionalDetails } from './top-up-order';

describe('the order of a top-up', () => {
  it('costs whole cents', () => {
    expect(createTopUpBody(115, 0.01, 10).ecreditPurchaseCost).toBe(1.15);
  });

  it.each([
    [{ countryCode: '+65', receipt: true }, {}],
    [
      { email: 'a@b.example', name: ' Mei ' },
      { email: 'a@b.example', emailReceipt: false, username: 'Mei' },
    ],
    [
      { countryCode: '+852', phone: '61234567' },
      { countryCode: '+852', phone: '61234567', phoneNotify: false },
    ],
    [
      { countryCode: '+0', phone: '61234567' },
      { countryCode: '+0', phone: '61234567', phoneNotify: false },
    ],
  ])('takes of the contact %j only what was given', (contact, fields) => {
    expect(insertAdditionalDetails({}, contact)).toEqual(fields);
  });
});

describe('LocaleService', () => {
  const locales = new LocaleService();

  it('reads every row of its table', () => {
    expect(locales.countryMap.size).toBe(250);
    expect(locales.getSupportedCountires()).toHaveLength(14);
    expect(locales.getCountry('TW')).toEqual({
      name: 'Taiwan, China',
      alpha2Code: 'TW',
      alpha3Code: 'TWN',
      numericCode: '158',
      callingCode: '+886',
    });
  });

  it('leaves out what a place does not have', () => {
    expect(locales.getCountry('XK')?.numericCode).toBeUndefined();
    expect(locales.getCountry('BV')?.callingCode).toBe('+');
    expect([locales.getCurrency('AQ'), locales.getCurrency('ZZ')]).toEqual(['', undefined]);
  });
});
