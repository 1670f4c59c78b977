// @ts-check
import { cardLine, darkButton, find, later, make, tokenOf } from './kit.js';

/** @typedef {import('../../../src/app/payment/gateways/adyen/adyen-sdk').DropInOptions} DropInOptions */
/** @typedef {import('../../../src/app/payment/gateways/adyen/adyen-sdk').DropIn} AnyDropIn */

/**
 * @param {string} title
 * @param {HTMLElement[]} content
 */
function box(title, ...content) {
  const style =
    'display: grid; gap: 12px; padding: 16px; border: 1px solid #d7dbe3; border-radius: 12px; background: #f7f8fa';
  const section = make('section', style, { ariaLabel: title });
  section.append(make('h2', 'font-weight: 600', { textContent: title }), ...content);
  return section;
}

/** @implements {AnyDropIn} */
class DropIn {
  /**
   * A fieldset, because disabling it disables the buttons inside it, which `setStatus` relies on.
   */
  form = make('fieldset', 'min-width: 0', { className: 'adyen-checkout__dropin' });

  /** @param {DropInOptions} options */
  constructor(options) {
    this.options = options;
    // A method without a name is labelled with its type, and a missing response leaves the form
    // empty. Only "scheme" gets card fields; the others get a button that submits their type.
    for (const { type, name = type } of options.paymentMethodsResponse?.paymentMethods ?? [])
      this.form.append(
        type === 'scheme'
          ? this.card(name)
          : box(
              name,
              darkButton(`Continue to ${name}`, () => this.submit({ type })),
            ),
      );
  }

  /** @param {string} name */
  card(name) {
    const hint = make('p', 'color: #b3261e; font-size: 14px', {
      hidden: true,
      textContent: 'Please check your card.',
    });
    // Typing in any of the fields takes the hint away until the next try to pay.
    const line = cardLine(() => (hint.hidden = true));
    const outline = make(
      'div',
      'padding: 12px; border: 1px solid #8a93a3; border-radius: 8px; background: #fff',
    );
    outline.append(line.frame);
    const pay = () => {
      // The hint's state doubles as the check: an incomplete line shows it and submits nothing, a
      // complete one hides it and goes on.
      hint.hidden = line.isComplete();
      // The app gets a token and not the number: 4242 4242 4242 4242 becomes "tok_4242_4242_" and
      // a random ending.
      if (hint.hidden) this.submit({ type: 'scheme', encryptedCardNumber: tokenOf(line.read().number) });
    };
    return box(name, outline, hint, darkButton('Pay', pay));
  }

  /** @param {object} paymentMethod */
  submit(paymentMethod) {
    // Hands itself over as well, so that the app can call `setStatus` or `handleAction` on this
    // drop-in.
    this.options.onSubmit({ data: { paymentMethod } }, this);
  }

  /** @param {string} place */
  mount(place) {
    find(place).replaceChildren(this.form);
    return this;
  }

  /** @param {string} status */
  setStatus(status) {
    // Any status but "loading" makes the form usable again.
    this.form.disabled = status === 'loading';
    this.form.style.opacity = this.form.disabled ? '0.5' : '';
  }

  /** @param {{ type: string, url?: string }} action */
  async handleAction({ type, url = '' }) {
    await later();
    if (type === 'redirect') return location.assign(url);
    // Answered at once, without asking the guest. Any type that is neither this nor "redirect"
    // gets the question below.
    if (type === 'threeDS2Fingerprint')
      return this.options.onAdditionalDetails({ data: { fingerprint: true } }, this);
    /** @param {boolean} authenticated */
    const answer = (authenticated) => () => {
      // The buttons go before the app is told, so the guest cannot answer twice.
      this.form.replaceChildren(
        box('3-D Secure', make('p', '', { textContent: 'Your answer has been sent.' })),
      );
      this.options.onAdditionalDetails({ data: { authenticated } }, this);
    };
    const question = make('p', '', { textContent: 'Is this your payment? No real money moves here.' });
    this.form.replaceChildren(
      box('3-D Secure', question, darkButton('Confirm', answer(true)), darkButton('Decline', answer(false))),
    );
    // The app may have set "loading" on submit, which would leave Confirm and Decline disabled.
    this.setStatus('ready');
  }
}

class AdyenCheckout {
  /** @param {DropInOptions} options */
  constructor(options) {
    // Each call builds a new drop-in from the same options, and it shows nothing until it is
    // mounted.
    this.create = () => new DropIn(options);
  }
}

Object.assign(window, { AdyenCheckout });
