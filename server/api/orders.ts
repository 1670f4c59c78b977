import { ApiError, type Routes } from '../http';

export interface Order {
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
export function withStatus(order: Order) {
  const age = Date.now() - order.created;
  const status = age < 3 * MINUTE ? 'received' : age < 10 * MINUTE ? 'ready' : 'completed';
  return {
    ...order,
    status,
    ended: status === 'completed',
    statusUrl: `/api/v1/menu/order/${order.id}.json`,
  };
}

export function nextOrderId(): number {
  return ++lastId;
}

export function saveOrder(order: Order): void {
  orders.set(order.id, order);
}

export function findByUuid(uuid: string): Order | undefined {
  return [...orders.values()].find((order) => order.uuid === uuid);
}

/** A food-court order with those of its stores. */
export function withSubs(main: Order) {
  const subs = [...orders.values()].filter(({ id }) => main.subIds?.includes(id));
  return { ...withStatus(main), subs: subs.map(withStatus) };
}

export const orderRoutes: Routes = {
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
