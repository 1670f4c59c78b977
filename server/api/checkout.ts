import { findStore, type Store } from '../data/stores';
import { ApiError, text, type ApiRequest, type Routes } from '../http';
import { priceOrder } from '../pricing';
import { readLines, readList, type Line } from '../pricing/lines';
import { senderOf } from './members';
import { stockOf } from './menu';
import { acceptUnpaid, findByUuid, recordCourtOrder, recordOrder, shownOrder, type Order } from './orders';

function calculate(
  request: ApiRequest,
  body = request.body,
): { store: Store; lines: Line[]; priced: object } {
  const store = findStore(body['storeId']);
  const lines = readLines(store, body);
  const sender = senderOf(request);
  return { store, lines, priced: priceOrder(store, body, lines, !!sender?.membership) };
}

/** How many of each limited item the lines take; refused when there are not enough. */
function needed(store: Store, lines: Line[]): Map<number, number> {
  const stock = stockOf(store);
  const wanted = new Map<number, number>();
  for (const { quantity: times, picks } of lines)
    for (const { item, quantity } of picks) {
      const left = stock.get(item.id);
      if (left === undefined || left < 0) continue;
      const sum = (wanted.get(item.id) ?? 0) + times * quantity;
      if (sum > left)
        throw new ApiError(
          409,
          'SOLD_OUT',
          left ? `Only ${left} left of ${item.name}.` : `${item.name} is sold out.`,
        );
      wanted.set(item.id, sum);
    }
  return wanted;
}

/** What an order costs and takes from the kitchen; refused when the store can't serve it. */
function checkOrder(request: ApiRequest, body: Record<string, unknown>) {
  const { store, lines, priced } = calculate(request, body);
  if (!lines.some(({ quantity }) => quantity > 0))
    throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
  if (store.closed) throw new ApiError(409, 'CLOSED', 'This restaurant is closed.');
  // A pre-order takes nothing yet.
  return { store, priced, taken: body['type'] === 'preorder' ? [] : [...needed(store, lines)] };
}

function placeOrder(request: ApiRequest, body = request.body): Order {
  const known = findByUuid(text(body['uuid']));
  // Sent twice: the first one counts. A pre-order may still change.
  if (known && body['type'] !== 'preorder') return known;

  const { store, priced, taken } = checkOrder(request, body);
  const stock = stockOf(store);
  for (const [id, quantity] of taken) stock.set(id, (stock.get(id) ?? 0) - quantity);
  return acceptUnpaid(recordOrder(request, body, priced));
}

export const checkoutRoutes: Routes = {
  'POST /api/v1/menu/calculate.json': (request) => ({ data: calculate(request).priced }),
  'POST /api/v1/menu/checkout.json': (request) => ({ data: calculate(request).priced }),
  'POST /api/v1/menu/order.json': (request) => ({ data: shownOrder(placeOrder(request)) }),

  // An order over several stores of a food court: one order per store under a common one.
  'POST /api/v1/menu/orders.json': (request) => {
    const known = findByUuid(text(request.body['uuid']));
    if (known) return { data: shownOrder(known) };

    const subs = readList(request.body['subs']);
    if (!subs.length) throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
    // All or none: no stall cooks for an order that another one refuses.
    for (const sub of subs) checkOrder(request, sub);
    const placed = subs.map((sub) => placeOrder(request, sub));
    return { data: shownOrder(acceptUnpaid(recordCourtOrder(request, placed))) };
  },
};
