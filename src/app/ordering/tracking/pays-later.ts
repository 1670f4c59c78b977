import type { PlacedOrder } from '../../model/order/placed-order';

/** Tables of this store order first, and pay one bill before they leave. */
export function paysLater(store: { modes?: string[]; features?: string[] } | null | undefined): boolean {
  return [store?.modes, store?.features].some((list) => list?.includes('checkout'));
}

/** A round that the guest has ordered at such a table, and nobody has paid yet. */
export const isOnOpenBill = ({ type, status, paid, spot, store }: PlacedOrder) =>
  type === 'byod' && status === 'received' && !paid && !!spot && paysLater(store);
