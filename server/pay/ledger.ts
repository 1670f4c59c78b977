import { findOrder, markFailed, markPaid, type Order } from '../api/orders';
import { ApiError, text } from '../http';

type Json = Record<string, unknown>;

/** One try to pay for an order. */
export interface Attempt {
  id: string;
  orderId: number;
  gateway: string;
  method: string;
  /** Always the server's own figure. */
  amount: number;
  /** "open": the guest is at the bank, has a code to scan, or pays cash. A later try makes an open one "replaced". */
  status: 'open' | 'paid' | 'declined' | 'cancelled' | 'replaced';
  /** What the app sent, with the order's id in place of "@orderId". Never shown: it holds tokens. */
  charge: Json;
}

const attempts: Attempt[] = [];

/** Codes and transfers pay themselves while nobody looks, and a friend may have paid for the table. */
function current(attempt: Attempt): Attempt {
  if (attempt.status !== 'open') return attempt;
  const { paid, status } = findOrder(attempt.orderId);
  if (paid) attempt.status = 'paid';
  else if (status === 'cancelled') attempt.status = 'replaced';
  return attempt;
}

/** Oldest first; those of all orders without an id. */
export function attemptsOf(orderId?: number): Attempt[] {
  return attempts.filter((attempt) => !orderId || attempt.orderId === orderId).map(current);
}

export function findAttempt(id: unknown): Attempt {
  const attempt = attempts.find((candidate) => candidate.id === id);
  if (!attempt) throw new ApiError(404, 'UNKNOWN_CHARGE', 'This payment does not exist.');
  return current(attempt);
}

export function openAttempt(order: Order, sent: Json): Attempt {
  for (const earlier of attemptsOf(order.id)) if (earlier.status === 'open') earlier.status = 'replaced';
  const charge = JSON.parse(JSON.stringify(sent).replaceAll('@orderId', String(order.id))) as Json;
  const attempt: Attempt = {
    id: `ch_${attempts.length + 1}`,
    orderId: order.id,
    gateway: text(charge['gateway']),
    method: text(charge['method']),
    amount: Number(order['chargeAmount'] ?? order['grandTotal']),
    status: 'open',
    charge,
  };
  attempts.push(attempt);
  return attempt;
}

/** Takes the money, once: an attempt that is no longer open changes nothing. */
export function settle(attempt: Attempt, fields: Partial<Order> = {}): Order {
  const order = findOrder(attempt.orderId);
  if (current(attempt).status !== 'open') return order;
  attempt.status = 'paid';
  return markPaid(order, fields);
}

/** The order is "failed", and takes another charge. */
export function abandon(attempt: Attempt, status: 'declined' | 'cancelled'): Order {
  const order = findOrder(attempt.orderId);
  if (current(attempt).status !== 'open') return order;
  attempt.status = status;
  return markFailed(order);
}

/** Declines, and answers the request with the reason. */
export function refuse(
  attempt: Attempt,
  message = 'Your card was declined.',
  code = 'PAYMENT_DECLINED',
): never {
  abandon(attempt, 'declined');
  throw new ApiError(402, code, message);
}
