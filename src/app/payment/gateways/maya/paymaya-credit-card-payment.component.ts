/*
 * Pays with a saved Maya card by its id, or trades a typed card for a token first. In the second
 * case `startPayment` posts the card to the configured endpoint through `getPaymentToken`, then
 * gives the host a charge with the token and the return addresses. The order thus carries the
 * token, not the card's number. `paymentUniqueHandle` finishes at the address that the backend
 * answers.
 */
import { Component } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { messageOf } from '../../../core/dialog/dialog.service';
import type { PostedAnswer } from '../../../model/order/payment';
import type { PaymentStarted } from '../../framework/base/host-contract';
import { type ReturnAddresses, throughAppScheme } from '../../framework/base/return-addresses';
import {
  BaseCardEntryComponent,
  cardEntryImports,
} from '../../framework/card-entry/base-card-entry.component';

/** A card by a token of Maya's endpoint, or one that Maya has saved. */
@Component({
  selector: 'app-paymaya-credit-card-payment',
  imports: [cardEntryImports],
  templateUrl: '../../framework/card-entry/card-entry-form.html',
})
export default class PaymayaCreditCardPaymentComponent extends BaseCardEntryComponent {
  override paymentConfig = this.findPaymentConfig({ gateway: 'paymaya', method: 'creditcard', sub: 'token' });

  protected readonly componentClassKey = '-paymaya';
  protected override readonly passiveAgreement = this.agreementService.agreementSorting(
    'tokenize-card',
    'passive',
    '',
    this.orderContext.storeId,
  );

  async startPayment(ok: PaymentStarted): Promise<void> {
    if (this.savedCard)
      return ok({ async: false, charge: this.makeCharge({ paymentTokenId: this.savedCard.id }) });
    let paymentTokenId: unknown;
    try {
      paymentTokenId = await this.getPaymentToken();
    } catch (error) {
      // A refusal with a readable message is shown as it is. Without one, the token is still
      // undefined and the check below reports the payment as unavailable.
      const message = messageOf((error as { error?: unknown }).error);
      if (message) return this.showFailure(message, '');
    }
    if (!paymentTokenId) return this.showUnavailable();
    const page = this.returnPage();
    // The gateway has one page to return to, for success and for cancelling alike.
    const addresses = this.handleAppSchemesCase({ returnUrl: page, cancelUrl: page });
    ok({
      async: false,
      charge: this.makeCharge({ paymentTokenId, ...addresses, tokenize: this.isSavedCard }),
    });
  }

  override paymentUniqueHandle({ charge }: PostedAnswer): void {
    this.finishAt(charge?.paymentUrl);
  }

  private async getPaymentToken(): Promise<unknown> {
    const { tokenURL, publicKey = '' } = this.paymentConfig as { tokenURL?: string; publicKey?: string };
    // An empty address would send the card to the app's own host.
    if (!tokenURL) return undefined;
    const { number, month, year, cvv } = this.creditcard;
    const body = { card: { number, expMonth: month, expYear: year, cvc: cvv } };
    // `btoa` throws on characters above U+00FF, so the key is turned into UTF-8 bytes first.
    const credential = btoa(String.fromCharCode(...new TextEncoder().encode(publicKey)));
    const headers = { AUTHORIZATION: `Basic ${credential}` };
    const answer = await firstValueFrom(
      this.dataService.postWithBodyAndParamsAndHeaders(tokenURL, body, {}, headers),
    );
    // An answer without a token gives undefined, which the caller treats like a missing endpoint.
    return answer?.['paymentTokenId'];
  }

  private handleAppSchemesCase(addresses: ReturnAddresses): ReturnAddresses {
    const { platformService: platform } = this;
    // In the browser and inside the SDK the addresses stay as they are; otherwise the native app
    // gets them through its own scheme.
    if (!platform.isNative() || platform.isSDK()) return addresses;
    return throughAppScheme(addresses, this.context.domain, platform.getNativePlatform());
  }
}
