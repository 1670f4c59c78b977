// @ts-check
import { ask, cardLine, darkButton, find, later, make, tellGateway, tokenOf, walletSheet } from './kit.js';

/** @typedef {import('@stripe/stripe-js').PaymentRequestOptions} RequestOptions */
/** @typedef {ReturnType<typeof cardElement>} Card */

const incomplete = { error: { type: 'validation_error', message: 'Your card details are incomplete.' } };
const walletName = () => ('ApplePaySession' in window ? 'Apple Pay' : 'Google Pay');

/** @param {HTMLElement} node */
const element = (node) => ({
  // Replaces what the place held, so mounting twice doesn't leave two copies there.
  mount: (/** @type {string | HTMLElement} */ place) => find(place).replaceChildren(node),
  destroy: () => node.remove(),
});

function cardElement(boxStyle = '') {
  /** @type {(event: object) => void} */
  let changed = () => undefined;
  // `changed` is looked up at each change, so a listener that `on` sets later still hears of it.
  // There is one slot: a second `on` replaces the first listener.
  const line = cardLine(({ complete, isNumberWrong }) =>
    changed({ complete, error: isNumberWrong ? { message: 'Your card number is invalid.' } : undefined }),
  );
  const box = make('div', boxStyle);
  box.append(line.frame);
  return {
    ...element(box),
    on: (/** @type {'change'} */ _, /** @type {typeof changed} */ listener) => (changed = listener),
    // Undefined for an unfinished card; the confirming methods turn that into the `incomplete`
    // error and don't ask the server.
    token: () => (line.isComplete() ? tokenOf(line.read().number) : undefined),
  };
}

/** @param {() => void} showSheet */
function walletButton(showSheet) {
  /** @type {(event: Event) => void} */
  let tapped = () => undefined;
  const button = darkButton(`Pay with ${walletName()}`, () => {
    // The listener gets an event of its own that it can cancel. It has to call `preventDefault`
    // before it returns, since the flag is read right after the call; a later call no longer keeps
    // the sheet shut.
    const tap = new Event('click', { cancelable: true });
    tapped(tap);
    if (!tap.defaultPrevented) showSheet();
  });
  return {
    ...element(button),
    on: (/** @type {'click'} */ _, /** @type {typeof tapped} */ listener) => (tapped = listener),
  };
}

/** @param {RequestOptions} options */
function paymentRequest({ currency, total }) {
  /** @type {(event: object) => void} */
  let approved = () => undefined;
  return {
    on: (/** @type {'token'} */ _, /** @type {typeof approved} */ listener) => (approved = listener),
    async canMakePayment() {
      await later();
      const applePay = 'ApplePaySession' in window;
      // A browser with `ApplePaySession` gives `{ applePay: true, googlePay: false }`, an Android
      // one without it gives the reverse, and other browsers give null: no wallet to offer.
      return applePay || /android/i.test(navigator.userAgent) ? { applePay, googlePay: !applePay } : null;
    },
    async show() {
      // The amount comes in hundredths, so 1250 goes to the sheet as 12.5. If the guest turns the
      // sheet down, `approved` isn't called and the page hears nothing.
      if (await walletSheet(walletName(), currency, total.amount / 100))
        approved({ token: { id: tokenOf() }, complete: () => undefined });
    },
  };
}

function elements({ clientSecret = '' } = {}) {
  const group = {
    clientSecret,
    /** @type {Card | undefined} */
    card: undefined,
    /**
     * @param {'card' | 'payment' | 'paymentRequestButton'} kind
     * @param {{ paymentRequest?: { show(): void } }} [options]
     */
    create(kind, options) {
      if (kind === 'paymentRequestButton') return walletButton(() => options?.paymentRequest?.show());
      const box = 'padding: 11px 12px; border: 1px solid #79747e; border-radius: 8px';
      // The group remembers the card it made last, because `confirmPayment` is handed the group
      // and takes the card from it.
      return (group.card = cardElement(kind === 'payment' ? box : ''));
    },
  };
  return group;
}

/** @param {object} body */
const confirmIntent = (body) =>
  tellGateway('stripe/confirm', body).then(
    (answer) => (answer.message ? { error: { type: 'api_error', message: answer.message } } : answer),
    () => ({ error: { type: 'api_connection_error', message: 'The payment service could not be reached.' } }),
  );

Object.assign(window, {
  Stripe: () => ({
    elements,
    paymentRequest,

    /** @param {Card} card */
    async createToken(card) {
      await later();
      const id = card.token();
      // The third part of the id holds the last four digits: `tok_5555_4444_1a2b` gives 4444.
      return id ? { token: { id, card: { last4: id.split('_')[2] } } } : incomplete;
    },

    /**
     * @param {string} secret
     * @param {{ payment_method: string | { card: Card }, setup_future_usage?: string }} data
     */
    async confirmCardPayment(secret, { payment_method: method, setup_future_usage: save }) {
      // A string is taken as a finished token and sent as it is; otherwise the token is made from
      // what the card field holds now.
      const token = typeof method === 'string' ? method : method.card.token();
      if (!token) return incomplete;
      const answer = await confirmIntent({ secret, token, save });
      // An answer with `bank` asks for 3-D Secure. Here that is a question on the same page, and
      // the bank's address isn't opened.
      if (!answer.bank) return answer;
      const question = {
        title: '3-D Secure',
        text: 'Is this you?',
        yes: 'Complete',
        no: 'Fail',
        ofDevice: false,
      };
      // The same intent is confirmed again, now with the guest's answer. The server tells the two
      // calls apart by whether `authenticated` is there, so a refusal has to be sent as false and
      // not left out.
      return confirmIntent({ secret, token, save, authenticated: await ask(question) });
    },

    /** @param {{ elements: ReturnType<typeof elements> }} options */
    async confirmPayment({ elements: { card, clientSecret } }) {
      const token = card?.token();
      if (!token) return incomplete;
      const answer = await confirmIntent({ secret: clientSecret, token });
      // This promise never settles: the browser is leaving for the bank, and a result would let
      // the page go on as if the payment were over.
      return answer.bank ? new Promise(() => location.assign(answer.bank)) : answer;
    },
  }),
});
