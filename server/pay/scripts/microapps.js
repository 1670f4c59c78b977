// @ts-check
/// <reference types="googlepay" />
import { googleSheet, later, tokenOf } from './kit.js';

const microapps = {
  /** @param {{ transactionInfo: google.payments.api.TransactionInfo }} request */
  async requestPayment({ transactionInfo }) {
    // A false answer from the sheet becomes a rejection, so a caller learns of a cancelled payment
    // in its catch and gets no token.
    if (!(await googleSheet(transactionInfo))) throw new Error('The payment was cancelled.');
    return { paymentMethodData: { tokenizationData: { token: JSON.stringify({ id: tokenOf() }) } } };
  },

  async createOrder() {
    await later();
    return { orderId: `gpay-${Date.now()}` };
  },
};

Object.assign(window, { microapps });
