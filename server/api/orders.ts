import { randomUUID } from 'node:crypto';
import { findStore, type Store } from '../data/stores';
import { ApiError, text, type ApiRequest, type Routes } from '../http';
import { priceOrder, readLines, type Line } from '../pricing';
import { senderOf } from './members';
import { stockOf } from './menu';

interface Order {
  id: number;
  uuid: string;
  storeId: number;
  created: number;
  paid: boolean;
  [field: string]: unknown;
}

const orders = new Map<number, Order>();
let lastId = 100_000;

const MINUTE = 60_000;

/** The kitchen is quick: ready after three minutes, picked up after ten. */
function withStatus(order: Order) {
  const age = Date.now() - order.created;
  const status = age < 3 * MINUTE ? 'received' : age < 10 * MINUTE ? 'ready' : 'completed';
  return { ...order, status, ended: status === 'completed' };
}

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

function placeOrder(request: ApiRequest, body = request.body): Order {
  const uuid = text(body['uuid']) || randomUUID();
  const known = [...orders.values()].find((order) => order.uuid === uuid);
  // Sent twice: the first one counts. A pre-order may still change.
  if (known && body['type'] !== 'preorder') return known;

  const { store, lines, priced } = calculate(request, body);
  if (!lines.some(({ quantity }) => quantity > 0))
    throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
  if (store.closed) throw new ApiError(409, 'CLOSED', 'This restaurant is closed.');
  // A pre-order takes nothing from the kitchen yet.
  const stock = stockOf(store);
  if (body['type'] !== 'preorder')
    for (const [id, quantity] of needed(store, lines)) stock.set(id, (stock.get(id) ?? 0) - quantity);

  const id = known?.id ?? ++lastId;
  const { spot, seats, session, takeout, note } = body;
  const order = { ...priced, id, uuid, storeId: store.id, spot, seats, session, takeout, note };
  const placed = { ...order, created: known?.created ?? Date.now(), paid: false };
  orders.set(id, placed);
  return placed;
}

export const orderRoutes: Routes = {
  'POST /api/v1/menu/calculate.json': (request) => ({ data: calculate(request).priced }),
  'POST /api/v1/menu/checkout.json': (request) => ({ data: calculate(request).priced }),
  'POST /api/v1/menu/order.json': (request) => ({ data: withStatus(placeOrder(request)) }),

  // An order over several stores of a food court: one order per store under a common one.
  'POST /api/v1/menu/orders.json': (request) => {
    const subs = request.body['subs'];
    if (!Array.isArray(subs) || !subs.length) throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
    const placed = subs.map((sub: Record<string, unknown>) => placeOrder(request, sub));
    const sum = placed.reduce((total, order) => total + Math.round(100 * Number(order['grandTotal'])), 0);
    const main: Order = {
      id: ++lastId,
      uuid: text(request.body['uuid']) || randomUUID(),
      storeId: placed[0]?.storeId ?? 0,
      courtId: request.body['courtId'],
      created: Date.now(),
      paid: false,
      multi: true,
      grandTotal: sum / 100,
      subIds: placed.map((order) => order.id),
    };
    orders.set(main.id, main);
    return { data: { ...withStatus(main), subs: placed.map(withStatus) } };
  },

  'GET /api/v1/menu/order/{id}.json': ({ params }) => {
    const order = orders.get(Number(params['id']));
    if (!order) throw new ApiError(404, 'UNKNOWN_ORDER', 'This order does not exist.');
    return { data: withStatus(order) };
  },

  'GET /api/v1/menu/count/order.json': () => {
    const open = [...orders.values()].map(withStatus).filter((order) => order.status === 'received');
    const countOf = (storeId: number) => open.filter((order) => order.storeId === storeId).length;
    return { data: Object.fromEntries([201, 202, 203].map((id) => [id, countOf(id)])) };
  },
};
