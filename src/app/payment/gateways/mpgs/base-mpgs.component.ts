import { Directive, signal } from '@angular/core';
import { BasePaymentComponent } from '../../framework/base/base-payment.component';
import type { MpgsConfig } from './hosted-session';

/** Base of the methods of Mastercard's gateway. */
@Directive()
export abstract class BaseMpgsComponent extends BasePaymentComponent {
  override paymentConfig: MpgsConfig = this.orderContext.currentPayment ?? {};

  protected readonly loadFailed = signal(false);
}
