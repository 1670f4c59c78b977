import { Component, type OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { messageOf } from '../../../core/dialog/dialog.service';
import { BasePaymentComponent } from '../../framework/base/base-payment.component';
import type { PaymentStarted } from '../../framework/base/host-contract';
import { GuestInfoComponent } from '../../framework/guest/guest-info.component';
import { type GuestInputOptions, hideGuestFields } from '../../framework/guest/guest-options';
import { API_VERSION, cardMethod, finalPrice, listOf, parseToken } from '../google-pay/google-pay-request';
import { MINI_APP_PLACE, createMiniAppOrder, loadMicroapps } from '../google-pay/mini-app';
import { walletTitles } from './stripe-wallets';

/** Inside Google Pay's own app: it makes Stripe's token, and keeps a record of the order. */
@Component({
  selector: 'app-stripe-gpaymini',
  imports: [TranslatePipe, GuestInfoComponent],
  templateUrl: './stripe-wallet.component.html',
})
export default class StripeGpayminiComponent extends BasePaymentComponent implements OnInit {
  protected readonly title = walletTitles.google;
  protected override readonly loadsSavedCards = false;

  override ngOnInit(): void {
    this.paymentConfig = this.findPaymentConfig({ gateway: 'stripe', method: 'google' });
    super.ngOnInit();
    this.paymentInfoIsValid = !!this.paymentConfig.gateway;
    this.listenCalculateJson();
  }

  override getContextGuestInfo(): GuestInputOptions {
    return hideGuestFields();
  }

  async startPayment(ok: PaymentStarted): Promise<void> {
    const total = this.getPostPrice();
    const transactionId = `ref${Date.now()}txnId`;
    const order = this.orderManager.getOrder();
    let token: string;
    try {
      token = await this.askForToken(total, transactionId);
      if (order) {
        order.extra = { gpayminiOrderId: await createMiniAppOrder(order, total, transactionId) };
        order.source = 'gpaymini';
      }
    } catch (error) {
      return this.showFailure(messageOf(error));
    }
    ok({ async: false, charge: this.makeCharge({ token }) });
  }

  private async askForToken(total: number, transactionId: string): Promise<string> {
    const { key = '', allowedAuthMethods, allowedCardNetworks } = this.paymentConfig;
    const gateway = { gateway: 'stripe', 'stripe:publishableKey': key, 'stripe:version': '1.5' };
    const microapps = await loadMicroapps();
    const { paymentMethodData } = await microapps.requestPayment({
      ...API_VERSION,
      allowedPaymentMethods: [cardMethod(listOf(allowedAuthMethods), listOf(allowedCardNetworks), gateway)],
      transactionInfo: { ...finalPrice(total), ...MINI_APP_PLACE, transactionId },
    });
    const token = parseToken<{ id?: string }>(paymentMethodData?.tokenizationData?.token)?.id;
    if (!token) throw new Error(this.t.instant('pay.gateway-unavailable'));
    return token;
  }
}
