// @ts-check
// What the stand-ins of the gateways' scripts share. The server puts it in front of each.

/** @typedef {{ number: string, month: string, year: string, cvc: string }} TypedCard */

/** The real ones never answer at once. */
export const later = () => new Promise((resolve) => setTimeout(resolve, 120));

/**
 * @template {keyof HTMLElementTagNameMap} Tag
 * @param {Tag} tag
 * @param {string} style
 * @param {object} [properties]
 * @returns {HTMLElementTagNameMap[Tag]}
 */
export function make(tag, style, properties = {}) {
  const element = document.createElement(tag);
  Object.assign(element, properties);
  element.style.cssText = style;
  return element;
}

/** @param {string | HTMLElement} place */
export function find(place) {
  const element = typeof place === 'string' ? document.querySelector(place) : place;
  if (!element) throw new Error(`There is no element ${place}`);
  return element;
}

/** A token tells the demo's server the first and last four digits, and no more. */
export function tokenOf(number = '4242424242424242', prefix = 'tok') {
  const digits = number.replace(/\D/g, '');
  return `${prefix}_${digits.slice(0, 4)}_${digits.slice(-4)}_${Math.random().toString(36).slice(2, 10)}`;
}

/** @param {TypedCard} card */
export function checkCard({ number, month, year, cvc }) {
  const digits = [...number.replace(/\s/g, '')].reverse().map(Number);
  const sum = digits.reduce((total, digit, at) => total + (at % 2 ? (2 * digit) % 9 || digit : digit), 0);
  return {
    number: digits.length >= 15 && sum % 10 === 0,
    month: Number(month) >= 1 && Number(month) <= 12,
    year: /^(20)?\d\d$/.test(year) && Number(year) % 100 >= new Date().getFullYear() % 100,
    cvc: /^\d{3,4}$/.test(cvc),
  };
}

/**
 * An input for `frameOf`.
 * @param {string} label
 */
export function field(label, placeholder = label, grow = 1) {
  const style = `flex: ${grow} 1 0; width: 0; height: 24px; padding: 0; border: 0; outline: 0; background: none; color: #32325d; font: 16px system-ui, sans-serif`;
  return make('input', style, { ariaLabel: label, placeholder, inputMode: 'numeric' });
}

/**
 * Card data is typed into a frame, out of the page's own forms.
 * @param {string} title
 * @param {HTMLInputElement[]} inputs
 */
export function frameOf(title, inputs) {
  const frame = make('iframe', 'display: block; width: 100%; height: 24px; border: 0', {
    title,
    srcdoc: `<!doctype html><html lang="en"><title>Card</title><body style="display: flex; gap: 4px; margin: 0; overflow: hidden">`,
  });
  frame.addEventListener('load', () => frame.contentDocument?.body.append(...inputs));
  return frame;
}

/**
 * Who types on gets from a full input into the next one.
 * @param {HTMLInputElement} input
 * @param {number} digits
 * @param {HTMLInputElement} next
 */
function passOn(input, digits, next) {
  input.addEventListener('input', () => {
    if (input.value.replace(/\D/g, '').length === digits && !next.value) next.focus();
  });
}

/**
 * Number, expiry and security code in one line.
 * @param {(state: { complete: boolean, isNumberWrong: boolean }) => void} changed
 */
export function cardLine(changed) {
  const number = field('Card number', 'Card number', 10);
  const expiry = field('Expiry date', 'MM/YY', 3);
  const cvc = field('Security code', 'CVC', 2);
  const read = () => {
    const date = expiry.value.replace(/\D/g, '');
    return { number: number.value, month: date.slice(0, 2), year: date.slice(2), cvc: cvc.value };
  };
  const isComplete = () => isGoodCard(read());
  for (const input of [number, expiry, cvc])
    input.addEventListener('input', () => {
      const isNumberWrong = number.value.replace(/\s/g, '').length >= 16 && !checkCard(read()).number;
      changed({ complete: isComplete(), isNumberWrong });
    });
  passOn(number, 16, expiry);
  passOn(expiry, 4, cvc);
  return { frame: frameOf('Card details', [number, expiry, cvc]), read, isComplete };
}

/**
 * @param {string} label
 * @param {() => void} onclick
 */
export function darkButton(label, onclick) {
  const style = `width: 100%; min-height: 48px; border: 0; border-radius: 24px; background: #111; color: #fff; font: 600 16px system-ui, sans-serif; cursor: pointer`;
  return make('button', style, { type: 'button', textContent: label, onclick });
}

/**
 * Asks the guest, and answers whether they agree. A sheet of the device lies over everything, a window of the page only by its z-index.
 * @param {{ title: string, text: string, yes: string, no: string, ofDevice: boolean }} question
 * @returns {Promise<boolean>}
 */
export function ask({ title, text, yes, no, ofDevice }) {
  const style = `position: fixed; inset: 0; z-index: 2147483647; box-sizing: border-box; width: min(340px, 90vw); margin: auto; padding: 24px; border: 0; border-radius: 16px; background: #fff; color: #16233a; font: 16px/1.5 system-ui, sans-serif; box-shadow: 0 0 0 100vmax #0006`;
  const dialog = make('dialog', style, { ariaLabel: title });
  const refuse = darkButton(no, () => dialog.close());
  refuse.style.cssText += 'margin-top: 8px; background: #eef2f7; color: #16233a';
  dialog.append(
    make('h2', 'margin: 0; font-size: 20px; font-weight: 600', { textContent: title }),
    make('p', 'margin: 0; color: #4b5870; font-size: 14px', { textContent: 'No real money moves here.' }),
    make('p', 'margin: 16px 0; font-size: 20px; font-weight: 600', { textContent: text }),
    darkButton(yes, () => dialog.close('yes')),
    refuse,
  );
  document.body.append(dialog);
  if (ofDevice) dialog.showModal();
  else dialog.show();
  return new Promise((resolve) =>
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(dialog.returnValue === 'yes');
    }),
  );
}

/**
 * @param {string} title
 * @param {string} currency
 * @param {string | number} amount In whole units.
 */
export function walletSheet(title, currency, amount) {
  const text = `${currency.toUpperCase()} ${Number(amount).toFixed(2)}`;
  return ask({ title, text, yes: 'Pay', no: 'Cancel', ofDevice: true });
}

/** @param {{ currencyCode: string, totalPrice: string }} transaction */
export async function googleSheet({ currencyCode, totalPrice }) {
  if (!/^[0-9]+(\.[0-9][0-9])?$/.test(totalPrice))
    throw { statusCode: 'DEVELOPER_ERROR', statusMessage: `"${totalPrice}" is no total` };
  return walletSheet('Google Pay', currencyCode, totalPrice);
}

/**
 * What the gateway's own servers would do.
 * @param {string} path
 * @param {object} body
 */
export async function tellGateway(path, body) {
  const request = {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  };
  return (await fetch(`/api/demo/pay/${path}`, request)).json();
}

/**
 * A wallet app pays a posted order in its own sheet.
 * @param {string} title
 * @param {string | undefined} charge
 */
export async function payInWallet(title, charge) {
  const { amount } = await tellGateway('wallet/open', { charge });
  const isAgreed = await walletSheet(title, 'SGD', amount);
  await tellGateway('wallet/decide', { charge, isAgreed });
  return isAgreed;
}

/** @param {TypedCard} card */
export const isGoodCard = (card) => Object.values(checkCard(card)).every(Boolean);
