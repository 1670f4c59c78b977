import { findOrder, type Order } from '../api/orders';
import { findStore } from '../data/stores';
import { readList, type Json } from '../pricing/lines';

/** Top-ups and memberships are paid to the brand. */
const SALES = ['ecredit', 'membership'];

/** Whether the order's store has this very way to pay: under another one's key the money would go there. */
export function isOffered(order: Order, { gateway, id, key }: Json): boolean {
  if (gateway === 'ewallet' || SALES.includes(order.type)) return true;
  const [{ storeId } = order] = order.subIds?.map(findOrder) ?? [];
  const { payments } = findStore(storeId).brand;
  return readList(payments).some((own) => own['id'] === id && own['key'] === key);
}
