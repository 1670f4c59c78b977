import { Injector, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay, filter, take } from 'rxjs';
import { OrderContext } from '../../../core/context/order-context';
import { OrderManager } from '../../../engine/order/order-manager';

/** The tap that has filled the cart is answered first. */
const AFTER_FIRST_LINE = 500;

/**
 * Loads cart and checkout once there is something to order, so that they open at once, and the ways to pay, which the first sums wait
 * for. After a failure they are asked for again when needed.
 */
export function fetchPagesAhead(): void {
  const orderManager = inject(OrderManager);
  const orderContext = inject(OrderContext);
  const injector = inject(Injector);
  orderContext
    .listen('order')
    .pipe(
      filter(() => !orderManager.isEmpty()),
      take(1),
      delay(AFTER_FIRST_LINE),
      takeUntilDestroyed(),
    )
    .subscribe(() => {
      import('../../cart/mobile-cart-page.component')
        .then(() => import('../../checkout/checkout-page.component'))
        .then(() => import('../../../payment/framework/methods/payment-manager'))
        .then(({ PaymentManager }) =>
          injector.get(PaymentManager).fetchComponents(orderContext.payments ?? []),
        )
        .catch(() => undefined);
    });
}
