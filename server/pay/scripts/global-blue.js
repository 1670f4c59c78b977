// @ts-check
import { field, find, frameOf, isGoodCard, later, tokenOf } from './kit.js';

/** @typedef {import('../../../src/app/payment/gateways/global-blue/global-blue-script').HostedFields} HostedFields */

/** @implements {HostedFields} */
class PaymentJs {
  /**
   * Both inputs exist from construction, so a placeholder can be set before or after `init` puts
   * them on the page.
   */
  number = field('Card number');
  cvv = field('Security code');

  /** @type {HostedFields['init']} */
  init = (_key, numberId, cvvId, ready) => {
    find(`#${numberId}`).replaceChildren(frameOf('Card number', [this.number]));
    find(`#${cvvId}`).replaceChildren(frameOf('Security code', [this.cvv]));
    // Calls back only after a delay, when `init` has returned and both frames are in place.
    void later().then(() => ready(this));
  };

  setNumberStyle() {}
  setCvvStyle() {}

  /** @param {string} text */
  setNumberPlaceholder(text) {
    this.number.placeholder = text;
  }

  /** @param {string} text */
  setCvvPlaceholder(text) {
    this.cvv.placeholder = text;
  }

  /** @type {HostedFields['tokenize']} */
  tokenize = async ({ first_name, last_name, month, year }, done, refuse) => {
    await later();
    // Without the spaces, so that "4242 4242 4242 4242" gives "4242" as its last four digits
    // however it was grouped.
    const number = this.number.value.replace(/\s/g, '');
    // The name is checked before the card, and one call ends in a single `refuse` or `done`, so
    // the guest sees one message at a time.
    if (!first_name || !last_name) refuse([{ message: 'Please enter the name on the card.' }]);
    else if (!isGoodCard({ number, month, year, cvc: this.cvv.value }))
      refuse([{ message: 'Please check your card.' }]);
    else done(tokenOf(number), { last_four_digits: number.slice(-4), month, year });
  };
}

Object.assign(window, { PaymentJs });
