import { setTimeout } from 'node:timers/promises';
import { findStore, type Store } from '../data/stores';
import { ApiError, text, type ApiRequest, type Routes } from '../http';
import { priceOrder } from '../pricing';
import { priceCourt, priceStalls } from '../pricing/court';
import { readLines, readList, type Line } from '../pricing/lines';
import { senderOf } from './members';
import { stockOf } from './menu';
import { acceptUnpaid, findByUuid, recordCourtOrder, recordOrder, shownOrder, type Order } from './orders';

function calculate(request: ApiRequest, body = request.body) {
  const store = findStore(body['storeId']);
  const lines = readLines(store, body);
  return { body, store, lines, priced: priceOrder(store, body, lines, senderOf(request)) };
}

type Calculated = ReturnType<typeof calculate>;

async function answerCalculation(request: ApiRequest) {
  await playBadDay(request.body);
  if (!readList(request.body['subs']).length) return { data: calculate(request).priced };
  return { data: priceCourt(priceStalls(request.body, senderOf(request)).map(({ priced }) => priced)) };
}

/** Store 404 has a bad day when the order's note says so. */
async function playBadDay({ storeId, note }: ApiRequest['body']): Promise<void> {
  if (Number(storeId) !== 404) return;
  if (text(note).includes('broken')) throw new ApiError(500, '500', 'The till does not answer.');
  if (text(note).includes('slow')) await setTimeout(5000);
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
function checkOrder({ body, store, lines, priced }: Calculated) {
  if (!lines.some(({ quantity }) => quantity > 0))
    throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
  if (store.closed) throw new ApiError(409, 'CLOSED', 'This restaurant is closed.');
  const { exception } = priced as { exception?: { code: number; key: string } };
  if (exception) throw new ApiError(400, String(exception.code), exception.key);
  // A pre-order takes nothing yet.
  return { store, priced, taken: body['type'] === 'preorder' ? [] : [...needed(store, lines)] };
}

function placeOrder(request: ApiRequest, calculated = calculate(request)): Order {
  const { body } = calculated;
  const known = findByUuid(text(body['uuid']));
  // Sent twice: the first one counts. A pre-order may still change.
  if (known && body['type'] !== 'preorder') return known;

  const { store, priced, taken } = checkOrder(calculated);
  const stock = stockOf(store);
  for (const [id, quantity] of taken) stock.set(id, (stock.get(id) ?? 0) - quantity);
  return acceptUnpaid(recordOrder(request, body, priced));
}

export const checkoutRoutes: Routes = {
  'POST /api/v1/menu/calculate.json': answerCalculation,
  'POST /api/v1/menu/checkout.json': answerCalculation,
  'POST /api/v1/menu/order.json': (request) => ({ data: shownOrder(placeOrder(request)) }),

  // An order over several stores of a food court: one order per store under a common one.
  'POST /api/v1/menu/orders.json': (request) => {
    const known = findByUuid(text(request.body['uuid']));
    if (known) return { data: shownOrder(known) };

    const subs = priceStalls(request.body, senderOf(request));
    if (!subs.length) throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
    // All or none: no stall cooks for an order that another one refuses.
    for (const sub of subs) checkOrder(sub);
    const placed = subs.map((sub) => placeOrder(request, sub));
    return { data: shownOrder(acceptUnpaid(recordCourtOrder(request, placed))) };
  },
};
