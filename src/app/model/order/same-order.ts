import type { Order } from './order';
import type { PlacedLine, PlacedOrder } from './placed-order';

type Ordered = Order | PlacedOrder;

const mainItemOf = ({ items, groups }: PlacedLine) => items?.[0] ?? groups?.[0]?.items?.[0];

function dishesOf(order: Ordered): string {
  const parts: Ordered[] = [order, ...(order.subs ?? [])];
  return parts
    .flatMap(({ storeId, orderitems }) =>
      ((orderitems ?? []) as PlacedLine[])
        .filter(({ quantity }) => quantity > 0)
        .map((line) => [storeId, mainItemOf(line)?.id, line.quantity].join(' ')),
    )
    .sort()
    .join();
}

/** Whether a cart holds what was ordered. Ids don't tell: a cart gets a new one with each calculation, and after a refused card. */
export function isSameOrder(cart: Ordered | null | undefined, placed: Ordered): boolean {
  const dishes = dishesOf(placed);
  return !!cart && !!dishes && dishesOf(cart) === dishes;
}
