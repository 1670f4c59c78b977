import type { PlacedLine, PlacedOrder } from '../../../model/order/placed-order';

export interface RecentLine {
  line: PlacedLine;
  order: PlacedOrder;
}

/** The different dishes among the newest lines; `limit` counts the lines looked at, not those kept. */
export function sortItem(orders: readonly PlacedOrder[], limit = 10): RecentLine[] {
  const lines = orders.flatMap((order) => (order.orderitems ?? []).map((line) => ({ line, order })));
  const newest = lines.slice(0, limit);
  const dishes = newest.map(({ line }) => line.itemIds?.[0]);
  return newest.filter((_, at) => dishes.indexOf(dishes[at]) === at);
}
