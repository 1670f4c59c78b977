// @ts-check
import { later, tokenOf, walletSheet } from './kit.js';

// Plays an app around the page that has both wallets.

/** @typedef {(answer?: object) => void} Callback */

const externalService = {
  /** @type {(request: { currencyCode: string, items: { amount: number }[] }, callback: Callback) => Promise<void>} */
  async requestApplePay({ currencyCode, items }, callback) {
    if (!(await walletSheet('Apple Pay', currencyCode, items[0]?.amount ?? 0))) return callback();
    callback({
      paymentData: btoa(JSON.stringify({ data: tokenOf() })),
      paymentMethodDisplayName: 'Visa 4242',
      paymentMethodTypeCard: 'credit',
      paymentMethodNetwork: 'Visa',
      transactionIdentifier: 'demo',
    });
  },
  completeApplePay() {},
  /** @type {(query: object, callback: Callback) => Promise<void>} */
  async isGooglePayable(_query, callback) {
    await later();
    callback({ result: true });
  },
  /** @type {(request: { currency: string, total: number }, callback: Callback) => Promise<void>} */
  async requestGooglePay({ currency, total }, callback) {
    if (!(await walletSheet('Google Pay', currency, total))) return callback();
    callback({ tokenizationData: { token: JSON.stringify({ signature: tokenOf() }) } });
  },
};

Object.assign(Reflect.get(window, 'kolvex'), { host: { externalService } });
