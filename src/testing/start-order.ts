import { StoreOrderManager } from '../app/engine/order/store-order-manager';
import type { OrderItem } from '../app/model/items/order-item';
import type { Store } from '../app/model/store/store';

/** An order of the store without services; `tracked` lists what analytics would hear of. */
export function startOrder(
  store: Store,
  mode = 'dinein',
  tracked: [string, OrderItem][] = [],
): StoreOrderManager {
  const manager = new StoreOrderManager(
    { getDeviceId: () => 'device' },
    {
      trackAddToCart: (line) => tracked.push(['add', { ...line } as OrderItem]),
      trackRemoveFromCart: (line) => tracked.push(['remove', { ...line } as OrderItem]),
    },
    { next: () => undefined } as never,
  );
  manager.createOrder(store, mode);
  return manager;
}
