import { Component, type OnInit } from '@angular/core';
import type { PostedAnswer } from '../../../model/order/payment';
import { cardParts } from '../../framework/cards/card-parts';
import { BaseMpgsCardComponent } from './base-mpgs-card.component';
import { cardNumber, expiryMonth, expiryYear } from './card-fields';
import { challengeOf, loadPaymentSession } from './hosted-session';

/** The gateway's script opens the session itself, and checks the card only when the guest pays. */
@Component({
  selector: 'app-mpgs-creditcard',
  imports: [cardParts],
  templateUrl: './mpgs-card.component.html',
})
export default class MpgsCreditcardComponent extends BaseMpgsCardComponent implements OnInit {
  protected readonly fields = this.withSecurityCode([cardNumber, expiryMonth, expiryYear]);
  protected readonly hasLabels = true;

  override ngOnInit(): void {
    this.paymentConfig = this.findPaymentConfig({ gateway: 'mpgs', method: 'creditcard' });
    super.ngOnInit();
  }

  override paymentUniqueHandle(answer: PostedAnswer): void {
    this.verifySecureHandle(challengeOf(answer.charge), answer);
  }

  protected async loadFields(): Promise<void> {
    const order = this.isEwalletCheckoutPage ? this.ewalletOrder : this.orderManager.getOrder();
    this.loadFailed.set(false);
    try {
      const session = await loadPaymentSession(this.paymentConfig, order?.grandTotal ?? 0);
      if (!this.destroyRef.destroyed) this.configure(session);
    } catch (error) {
      this.giveUp(error);
    }
  }

  protected initialized(): void {
    this.paymentInfoIsValid = true;
  }
}
