import type { Type } from '@angular/core';
import type { PaymentConfig } from '../../../model/order/payment';
import type { BasePaymentComponent } from './base-payment.component';

export interface PaymentComponentClass extends Type<BasePaymentComponent> {
  /** For what only the component can find out. It may `inject()` until it first waits. */
  isAvailable(config: PaymentConfig, selector: string): boolean | Promise<boolean>;
  /** Starts loading the gateway's script while the guest is still choosing. */
  preloadScript_static?(config: PaymentConfig): Promise<unknown> | void;
}
