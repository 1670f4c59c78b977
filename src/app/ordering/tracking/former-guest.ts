import type { Envelope } from '../../core/http/request-builder';
import { hasLeftSince } from '../../core/storage/endings';
import { type PlacedOrder, forgetPerson } from '../../model/order/placed-order';

/**
 * What the backend has answered. To it, all who use the device without an account are the same guest: whoever comes after a log-out still
 * finds what was ordered before, but not by whom.
 */
export function withoutFormerGuest<T extends PlacedOrder | PlacedOrder[]>(
  answer: Envelope<T | null> | null,
): T | null {
  const { data = null, time = Date.now() } = answer ?? {};
  // Its clock says when an order was placed, the phone's when somebody has left.
  const difference = Date.now() - time;
  for (const order of [data ?? []].flat())
    if (!order.member && hasLeftSince((order.create ?? 0) + difference)) forgetPerson(order);
  return data;
}
