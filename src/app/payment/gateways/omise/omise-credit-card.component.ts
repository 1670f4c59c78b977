/*
 * Pays by a card typed into the app's form. The details go to Omise's script, and the order is
 * posted with the resulting token alone. If the posted charge comes back unpaid, the guest is sent
 * on to the address that it carries.
 */
import { Component, type OnInit } from '@angular/core';
import type { PostedAnswer } from '../../../model/order/payment';
import type { PaymentStarted } from '../../framework/base/host-contract';
import {
  BaseCardEntryComponent,
  cardEntryImports,
} from '../../framework/card-entry/base-card-entry.component';
import type { ExpiryPattern } from '../../framework/card-entry/kolvex-credit-card.component';
import { INVALID_CARD, NO_SCRIPT, askOmise, loadOmise } from './omise-tokens';

/** A card by Omise's token; its 3-D Secure is a page outside the app. */
@Component({
  selector: 'app-omise-credit-card',
  imports: [cardEntryImports],
  templateUrl: '../../framework/card-entry/card-entry-form.html',
})
export default class OmiseCreditCardComponent extends BaseCardEntryComponent implements OnInit {
  static preloadScript_static = loadOmise;

  protected readonly componentClassKey = '-omise';
  protected override readonly title = 'pay.components.omise.omise-credit-card-payment.title';
  protected override readonly expDateFormat: ExpiryPattern = ['m', 'y'];
  protected override readonly loadsSavedCards = false;

  override ngOnInit(): void {
    const page = this.returnPage();
    // Set before the base's ngOnInit, so that its set-up already sees both addresses. Success and
    // cancellation lead to the same page.
    Object.assign(this.paymentConfig, { returnUrl: page, cancelUrl: page });
    super.ngOnInit();
  }

  async startPayment(ok: PaymentStarted): Promise<void> {
    const { number, cvv, month, year, name } = this.creditcard;
    const card = { number, security_code: cvv, expiration_month: month, expiration_year: year, name };
    const token = await askOmise(this.paymentConfig, card);
    // Three ways out: no script, a refusal or failed security code check, or a token. Only the
    // last calls ok, so the others post no order.
    if (!token) this.showFailure(NO_SCRIPT, '');
    else if (token.object === 'error' || !token.card?.security_code_check)
      this.showFailure(token.message, INVALID_CARD);
    else ok({ async: false, charge: this.makeCharge({ token: token.id }) });
  }

  override paymentUniqueHandle({ charge }: PostedAnswer): void {
    // An answer without a charge counts as unpaid too, and finishAt then gets undefined.
    if (!charge?.['paid']) this.finishAt(charge?.paymentUrl);
  }
}
