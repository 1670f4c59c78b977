/// <reference types="googlepay" />
import { gateways } from '../../../core/config/gateways';
import { loadOutsideScript } from '../../framework/base/outside-script';
import { API_VERSION, type CardMethod, type GooglePayRequest } from './google-pay-request';

/** The id of the host's element for Google's button. */
export const GOOGLE_PAY_BUTTON = 'google-pay-button';

/** A host app's bridge answers in a form of its own. */
type PaymentData = google.payments.api.PaymentData & { paymentMethodToken?: { token: string } };

/** Google Pay on the web, for any gateway. */
export class GooglePayClient {
  /** Fails when Google's script does not load. */
  static async load(environment: google.payments.api.Environment): Promise<GooglePayClient> {
    await loadOutsideScript(gateways.scripts.googlePay);
    return new GooglePayClient(new google.payments.api.PaymentsClient({ environment }));
  }

  private constructor(private readonly client: google.payments.api.PaymentsClient) {}

  isReadyToPay(allowedPaymentMethods: CardMethod[]): Promise<{ result: boolean }> {
    return this.client.isReadyToPay({ ...API_VERSION, allowedPaymentMethods });
  }

  /** For a `HostButton`. */
  drawButton(place: HTMLElement, onClick: () => void): () => void {
    const button = this.client.createButton({ onClick });
    Object.assign(button.style, { marginTop: '16px', textAlign: 'center' });
    place.replaceChildren(button);
    return () => button.remove();
  }

  prefetch(request: GooglePayRequest): void {
    this.client.prefetchPaymentData(request as google.payments.api.PaymentDataRequest);
  }

  /** Opens the sheet. Fails when the guest closes it. */
  async askForToken(request: GooglePayRequest, isNativeGooglePay = false): Promise<string | undefined> {
    const data: PaymentData = await this.client.loadPaymentData(
      request as google.payments.api.PaymentDataRequest,
    );
    return isNativeGooglePay
      ? data.paymentMethodToken?.token
      : data.paymentMethodData?.tokenizationData?.token;
  }
}
