import { Injectable, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { OrderManager } from '../../../engine/order/order-manager';
import { pageGlobal } from '../../../model/page-global';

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

  protected override makeContextId(): string | null {
    const context = pageGlobal().context ?? {};
    return this.makeGenericKey(context, 'checkout', context.locale || 'multi');
  }
}
