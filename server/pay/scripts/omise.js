// @ts-check
import { checkCard, later, tokenOf } from './kit.js';

/** @type {import('../../../src/app/payment/gateways/omise/omise-script').OmiseScript} */
const Omise = {
  setPublicKey() {},

  async createToken(_kind, fields, answer) {
    await later();
    // Fields with a `method` skip the card check, and their token is made without a number.
    if ('method' in fields) return answer(200, { object: 'token', id: tokenOf() });
    const {
      number = '',
      expiration_month: month = '',
      expiration_year: year = '',
      security_code: cvc = '',
    } = fields;
    const is = checkCard({ number, month, year, cvc });
    // The number and the date decide alone. A wrong security code still gives a token and shows as
    // `security_code_check: false`.
    if (is.number && is.month && is.year)
      return answer(200, { object: 'token', id: tokenOf(number), card: { security_code_check: is.cvc } });
    answer(400, { object: 'error', message: is.number ? 'The card has expired.' : 'The number is invalid.' });
  },
};

Object.assign(window, { Omise });
