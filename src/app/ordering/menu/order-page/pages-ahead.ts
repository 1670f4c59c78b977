import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay, filter, take } from 'rxjs';
import { OrderContext } from '../../../core/context/order-context';
import { OrderManager } from '../../../engine/order/order-manager';

/** The tap that has filled the cart is answered first. */
const AFTER_FIRST_LINE = 500;

/** Loads cart and checkout once there is something to order, so that they open at once. After a failure their routes ask again. */
export function fetchPagesAhead(): void {
  const orderManager = inject(OrderManager);
  inject(OrderContext)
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
        .catch(() => undefined);
    });
}
