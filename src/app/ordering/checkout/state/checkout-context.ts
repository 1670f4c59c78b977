import { Injectable, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { OrderManager } from '../../../engine/order/order-manager';

/**
 * A second order context, for paying a table's open bill. The order history fills it and the checkout works on it; the order is
 * still the one of the app's order manager.
 */
@Injectable({ providedIn: 'root' })
export class CheckoutContext extends OrderContext {
  readonly orderManager = inject(OrderManager);

  constructor() {
    super();
    this.currentOrder = this.orderManager;
  }

  /** A bill is no cart of any place. */
  override save(): void {}
}
