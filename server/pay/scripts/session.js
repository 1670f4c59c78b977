// @ts-check
import { checkCard, field, find, frameOf, later, tokenOf } from './kit.js';

/** @typedef {import('../../../src/app/payment/gateways/mpgs/payment-session').FieldKey} FieldKey */
/** @typedef {import('../../../src/app/payment/gateways/mpgs/payment-session').SessionOptions} SessionOptions */

/** @type {Map<string, HTMLInputElement>} */
const inputs = new Map();
/** @type {SessionOptions | undefined} */
let configured;

/** @param {FieldKey} key */
const typed = (key) => inputs.get(key)?.value.trim() ?? '';

function check() {
  // A form without a security code field is checked with '000', so that the missing field isn't
  // judged as an empty code.
  const cvc = inputs.has('securityCode') ? typed('securityCode') : '000';
  return checkCard({ number: typed('number'), month: typed('expiryMonth'), year: typed('expiryYear'), cvc });
}

/**
 * @param {string[]} names Such as "card.number".
 * @param {'input' | 'blur'} event
 * @param {(selector: string, key: FieldKey) => void} listener
 */
function listen(names, event, listener) {
  // "card.number" becomes "number", the key under which `configure` keeps its input. A key without
  // an input is skipped silently, so listeners have to be added after `configure`.
  for (const key of /** @type {FieldKey[]} */ (names.map((name) => name.slice('card.'.length))))
    inputs.get(key)?.addEventListener(event, () => listener(configured?.fields.card[key] ?? '', key));
}

/** @type {import('../../../src/app/payment/gateways/mpgs/payment-session').PaymentSession} */
const PaymentSession = {
  configure(options) {
    configured = options;
    for (const [key, selector] of Object.entries(options.fields.card)) {
      // The page's own field gives its label, placeholder and keyboard, and then makes way for a
      // new input in a frame.
      const plain = /** @type {HTMLInputElement} */ (find(selector));
      const input = field(plain.ariaLabel ?? key, plain.placeholder);
      input.inputMode = plain.inputMode;
      inputs.set(key, input);
      // The frame takes over the id, so a selector by id finds it where the field was.
      plain.replaceWith(Object.assign(frameOf(plain.ariaLabel ?? key, [input]), { id: plain.id }));
    }
    // Called once `configure` has returned, so the caller can finish its own setup, listeners
    // included, before it hears that the fields are ready.
    void later().then(() => options.callbacks.initialized({ status: 'ok' }));
  },

  async updateSessionFromForm() {
    await later();
    const { number, month, year, cvc } = check();
    // The number is called `cardNumber` here and `number` in `validate`; the two answers have
    // different keys for the same check.
    const verdicts = { cardNumber: number, expiryMonth: month, expiryYear: year, securityCode: cvc };
    // Keeps the failed checks alone: a wrong number with all else right gives `{ cardNumber:
    // 'invalid' }`, and an empty list means that a session can be given out.
    const errors = Object.entries(verdicts).flatMap(([name, isValid]) =>
      isValid ? [] : [[name, 'invalid']],
    );
    configured?.callbacks.formSessionUpdate(
      errors.length
        ? { status: 'fields_in_error', errors: Object.fromEntries(errors) }
        : { status: 'ok', session: { id: tokenOf(typed('number'), 'session') } },
    );
  },

  onChange: (names, listener) => listen(names, 'input', listener),
  onBlur: (names, listener) => listen(names, 'blur', listener),

  validate(_, answer) {
    const { number, month, year, cvc } = check();
    // The name on the card isn't checked. It is listed as valid so that it has an entry of its own
    // and doesn't hold back the overall `isValid`.
    const verdicts = { number, expiryMonth: month, expiryYear: year, securityCode: cvc, nameOnCard: true };
    const fields = Object.fromEntries(Object.entries(verdicts).map(([key, isValid]) => [key, { isValid }]));
    answer({ card: { ...fields, isValid: Object.values(verdicts).every(Boolean) } });
  },
};

Object.assign(window, { PaymentSession });
