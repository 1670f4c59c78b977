import type { Injector } from '@angular/core';
import { RoutingService } from '../routing/routing.service';

/** The backend's message when the session of a table has ended. */
export const TABLE_EXPIRED = 'TABLE_EXPIRED';

/** What an alert says in its place, and what its button then does. */
export function expiredTable(injector: Injector) {
  const goToStoreHome = async () => {
    const { OrderContext } = await import('../context/order-context');
    const { storeId, mode, spot, key } = injector.get(OrderContext);
    injector.get(RoutingService).navigate(`home/store/${storeId}`, { queryParams: { mode, spot, key } });
  };
  return {
    title: '',
    message: 'Ordering session expired.',
    callback: (answer: 'OK' | null) => void (answer && goToStoreHome()),
  };
}
