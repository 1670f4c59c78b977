import { Component } from '@angular/core';
import type { PaymentCharge } from '../../../model/order/payment';
import type { PaymentFailed, PaymentStarted } from '../../framework/base/host-contract';
import { cardParts } from '../../framework/cards/card-parts';
import { BaseStripeCardComponent } from './base-stripe-card.component';

/** The card's token goes with the order, and the backend charges it. */
@Component({
  selector: 'app-stripe-creditcard',
  imports: [cardParts],
  templateUrl: './stripe-card.component.html',
})
export default class StripeCreditcardComponent extends BaseStripeCardComponent {
  protected readonly gateway = 'stripe';
  protected override readonly hasTestCard = !this.isPrd();

  async startPayment(ok: PaymentStarted, fail: PaymentFailed): Promise<void> {
    const pay = (fields: PaymentCharge) => ok({ async: false, charge: this.makeCharge(fields) });
    if (this.testCard && this.hasTestCard) return pay({ token: 'test' });
    if (this.savedCard) return pay({ 'card-token': this.savedCard.id });
    const token = await this.createToken(fail);
    if (token) pay({ token: token.id, card: token.card, tokenize: this.isSavedCard });
  }
}
