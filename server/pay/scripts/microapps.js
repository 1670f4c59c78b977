// @ts-check
/// <reference types="googlepay" />
import { later, tokenOf, walletSheet } from './kit.js';

const microapps = {
  /** @param {{ transactionInfo: google.payments.api.TransactionInfo }} request */
  async requestPayment({ transactionInfo: { currencyCode, totalPrice } }) {
    if (!(await walletSheet('Google Pay', currencyCode, totalPrice)))
      throw new Error('The payment was cancelled.');
    return { paymentMethodData: { tokenizationData: { token: JSON.stringify({ id: tokenOf() }) } } };
  },

  async createOrder() {
    await later();
    return { orderId: `gpay-${Date.now()}` };
  },
};

Object.assign(window, { microapps });
