// @ts-check
/// <reference types="googlepay" />
import { darkButton, googleSheet, later, tokenOf } from './kit.js';

class PaymentsClient {
  async isReadyToPay() {
    await later();
    return { result: true };
  }

  /** @param {{ onClick(): void }} options */
  createButton({ onClick }) {
    return darkButton('Pay with Google Pay', onClick);
  }

  prefetchPaymentData() {}

  /** @param {{ transactionInfo: google.payments.api.TransactionInfo }} request */
  async loadPaymentData({ transactionInfo }) {
    if (!(await googleSheet(transactionInfo))) throw { statusCode: 'CANCELED' };
    const token = JSON.stringify({ protocolVersion: 'ECv2', signature: tokenOf() });
    return { paymentMethodData: { tokenizationData: { token } }, paymentMethodToken: { token } };
  }
}

// The maps may have made `google` already.
Object.assign(window, {
  google: Object.assign(window.google ?? {}, { payments: { api: { PaymentsClient } } }),
});
