/*
 * Offers Google Pay and turns its result into a charge for Omise. On init the client is loaded and
 * asked whether the guest can pay; after a yes the payment is marked valid and, if the host gave a
 * click callback, a button is drawn. Both the button and startPayment end in pay, which opens the
 * sheet, trades its data for a token and posts the charge.
 */
import { Component, type OnInit, signal } from '@angular/core';
import { BasePaymentComponent } from '../../framework/base/base-payment.component';
import { HostButton } from '../../framework/base/host-button';
import type { PaymentStarted } from '../../framework/base/host-contract';
import { GatewayTroubleComponent } from '../../framework/cards/gateway-trouble.component';
import { GuestInfoComponent } from '../../framework/guest/guest-info.component';
import { GOOGLE_PAY_BUTTON, GooglePayClient } from '../google-pay/google-pay-client';
import {
  API_VERSION,
  DEFAULT_NETWORKS,
  type GooglePayRequest,
  cardMethod,
  finalPrice,
  listOf,
} from '../google-pay/google-pay-request';
import { INVALID_CARD, NO_SCRIPT, askOmise, loadOmise } from './omise-tokens';

/** Google's button on the web. Its token is exchanged for one of Omise, which goes with the order. */
@Component({
  selector: 'app-omise-google',
  imports: [GatewayTroubleComponent, GuestInfoComponent],
  template: `
    @if (loadFailed()) {
      <app-gateway-trouble (retry)="ready = preloadScript()" />
    }
    <app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />
  `,
})
export default class OmiseGoogleComponent extends BasePaymentComponent implements OnInit {
  static preloadScript_static = loadOmise;

  override paymentConfig = this.findPaymentConfig({ gateway: 'omise', method: 'google' });

  protected override readonly loadsSavedCards = false;
  protected readonly loadFailed = signal(false);

  private readonly button = new HostButton(GOOGLE_PAY_BUTTON, this);
  private client?: GooglePayClient;
  private isPaying = false;

  override ngOnInit(): void {
    super.ngOnInit();
    this.listenCalculateJson();
    this.ready = this.preloadScript();
  }

  startPayment(ok: PaymentStarted): Promise<void> {
    // The overlay must not cover Google's sheet; getOmiseToken raises it again once the sheet has
    // delivered.
    this.dialogService.superloading(false);
    return this.pay(ok);
  }

  protected async preloadScript(): Promise<void> {
    // Cleared first, so that the trouble card is gone while a retry runs.
    this.loadFailed.set(false);
    const environment = this.paymentConfig['isSandbox'] ? 'TEST' : 'PRODUCTION';
    // A failed load becomes null here, so the guest gets the retry card instead of a rejected
    // promise.
    const client = await GooglePayClient.load(environment).catch(() => null);
    if (client) await this.initGooglePay(client);
    else this.loadFailed.set(true);
  }

  private async initGooglePay(client: GooglePayClient): Promise<void> {
    const ready = await client.isReadyToPay(this.request().allowedPaymentMethods).catch(() => null);
    // The guest may have left while Google was answering; without this an alert or a button would
    // still appear for a destroyed component.
    if (this.destroyRef.destroyed) return;
    // A failed check ends like a negative one. The client stays unset, which makes pay return
    // without a sheet.
    if (!ready?.result) return void this.dialogService.showAlert('', 'payments.noGooglePay');
    this.client = client;
    this.paymentInfoIsValid = true;
    const { payClickCallback, preStartPaymentCallback } = this;
    if (payClickCallback) {
      const payAtOnce = () => void this.pay(payClickCallback).catch(() => this.showUnavailable());
      // A host with checks of its own runs them first, and then starts the payment.
      const onClick = this.inZone(preStartPaymentCallback ?? payAtOnce);
      this.button.show((place) => client.drawButton(place, onClick));
    }
    client.prefetch(this.request());
  }

  /** Built each time: tips and codes change the total. */
  private request(): GooglePayRequest {
    // The key serves twice: as the merchant id that Google makes its token for, and in askOmise as
    // the public key that exchanges it. Both must come from the same configuration.
    const { key = '', allowedCardNetworks, merchantId, merchantName } = this.paymentConfig;
    const networks = listOf(allowedCardNetworks, DEFAULT_NETWORKS);
    return {
      ...API_VERSION,
      allowedPaymentMethods: [
        cardMethod(['PAN_ONLY'], networks, { gateway: 'omise', gatewayMerchantId: key }),
      ],
      transactionInfo: finalPrice(this.getPostPrice(), this.context.currency),
      merchantInfo: {
        ...(!!merchantId && { merchantId: String(merchantId) }),
        ...(!!merchantName && { merchantName: String(merchantName) }),
      },
    };
  }

  private async pay(post: PaymentStarted): Promise<void> {
    this.touchFields();
    if (!this.client || this.isPaying) return;
    // Set before the first await, so a second click finds it and returns without opening another
    // sheet.
    this.isPaying = true;
    try {
      // A sheet that the guest closes needs no message.
      const data = await this.client.askForToken(this.request()).catch(() => undefined);
      // Awaited so that isPaying holds until the exchange is over, not merely until the sheet
      // closes. A closed sheet gives undefined and posts nothing.
      if (data && !this.destroyRef.destroyed) await this.getOmiseToken(data, post);
    } finally {
      this.isPaying = false;
    }
  }

  private async getOmiseToken(data: string, post: PaymentStarted): Promise<void> {
    const hideOverlay = () => this.dialogService.superloading(false);
    this.dialogService.superloading(true);
    const token = await askOmise(this.paymentConfig, { method: 'googlepay', data });
    if (!token) return this.showFailure(NO_SCRIPT, '');
    if (!token.id) return this.showFailure(token.message, INVALID_CARD);
    hideOverlay();
    const charge = this.makeCharge({ token: token.id });
    // The overlay is already down; the callbacks take down one raised during posting, whether it
    // succeeds or fails.
    post({ async: false, charge, successCallback: hideOverlay, failCallback: hideOverlay });
  }
}
