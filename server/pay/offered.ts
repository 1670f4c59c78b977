import { findOrder, type Order } from '../api/orders';
import { brandDocument } from '../data/brands';
import { findStore } from '../data/stores';
import { readList, type Json } from '../pricing/lines';

/** These orders are paid to the brand. */
const SALES = ['ecredit', 'membership'];

/** Whether the order's place pays with this very configuration: under another one's key the money would go there. */
export function isOffered(order: Order, { id, key }: Json): boolean {
  const [store = order] = order.subIds?.map(findOrder) ?? [];
  const { payments } = SALES.includes(order.type)
    ? brandDocument(order.brandId).context
    : findStore(store.storeId).brand;
  return readList(payments).some((own) => own['id'] === id && own['key'] === key);
}
