import { randomUUID } from 'node:crypto';
import { findStore, type Store } from '../data/stores';
import { ApiError, text, type ApiRequest, type Routes } from '../http';
import { priceOrder, readLines, readList, type Line } from '../pricing';
import { senderOf } from './members';
import { stockOf } from './menu';

interface Order {
  id: number;
  uuid: string;
  storeId: number;
  created: number;
  paid: boolean;
  subIds?: number[];
  [field: string]: unknown;
}

const orders = new Map<number, Order>();
let lastId = 100_000;

const MINUTE = 60_000;

/** The kitchen is quick: ready after three minutes, picked up after ten. */
function withStatus(order: Order) {
  const age = Date.now() - order.created;
  const status = age < 3 * MINUTE ? 'received' : age < 10 * MINUTE ? 'ready' : 'completed';
  return {
    ...order,
    status,
    ended: status === 'completed',
    statusUrl: `/api/v1/menu/order/${order.id}.json`,
  };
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

/** What an order costs and takes from the kitchen; refused when the store can't serve it. */
function checkOrder(request: ApiRequest, body: Record<string, unknown>) {
  const { store, lines, priced } = calculate(request, body);
  if (!lines.some(({ quantity }) => quantity > 0))
    throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
  if (store.closed) throw new ApiError(409, 'CLOSED', 'This restaurant is closed.');
  // A pre-order takes nothing yet.
  return { store, priced, taken: body['type'] === 'preorder' ? [] : [...needed(store, lines)] };
}

function findByUuid(uuid: string): Order | undefined {
  return [...orders.values()].find((order) => order.uuid === uuid);
}

function placeOrder(request: ApiRequest, body = request.body): Order {
  const uuid = text(body['uuid']) || randomUUID();
  const known = findByUuid(uuid);
  // Sent twice: the first one counts. A pre-order may still change.
  if (known && body['type'] !== 'preorder') return known;

  const { store, priced, taken } = checkOrder(request, body);
  const stock = stockOf(store);
  for (const [id, quantity] of taken) stock.set(id, (stock.get(id) ?? 0) - quantity);

  const id = known?.id ?? ++lastId;
  const { spot, seats, session, takeout, note } = body;
  const order = { ...priced, id, uuid, storeId: store.id, spot, seats, session, takeout, note };
  const placed = { ...order, created: known?.created ?? Date.now(), paid: false };
  orders.set(id, placed);
  return placed;
}

/** A food-court order with those of its stores. */
function withSubs(main: Order) {
  const subs = [...orders.values()].filter(({ id }) => main.subIds?.includes(id));
  return { ...withStatus(main), subs: subs.map(withStatus) };
}

export const orderRoutes: Routes = {
  'POST /api/v1/menu/calculate.json': (request) => ({ data: calculate(request).priced }),
  'POST /api/v1/menu/checkout.json': (request) => ({ data: calculate(request).priced }),
  'POST /api/v1/menu/order.json': (request) => ({ data: withStatus(placeOrder(request)) }),

  // An order over several stores of a food court: one order per store under a common one.
  'POST /api/v1/menu/orders.json': (request) => {
    const uuid = text(request.body['uuid']) || randomUUID();
    const known = findByUuid(uuid);
    if (known) return { data: withSubs(known) };

    const subs = readList(request.body['subs']);
    if (!subs.length) throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
    // All or none: no stall cooks for an order that another one refuses.
    for (const sub of subs) checkOrder(request, sub);
    const placed = subs.map((sub) => placeOrder(request, sub));
    const sum = placed.reduce((total, order) => total + Math.round(100 * Number(order['grandTotal'])), 0);
    const main: Order = {
      id: ++lastId,
      uuid,
      storeId: placed[0]?.storeId ?? 0,
      courtId: request.body['courtId'],
      created: Date.now(),
      paid: false,
      multi: true,
      grandTotal: sum / 100,
      subIds: placed.map((order) => order.id),
    };
    orders.set(main.id, main);
    return { data: withSubs(main) };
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
