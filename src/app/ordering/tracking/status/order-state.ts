import { type OrderWithStatus, combinedStatus } from '../../../ui/formatters/order-status';

export type OrderState = 'success' | 'paid' | 'failed' | 'pending' | 'cancelled';

const states = new Map<string, OrderState>([
  ['failed', 'failed'],
  ['paid', 'paid'],
  ['scheduled', 'success'],
  ['received', 'success'],
  ['ready', 'success'],
  ['completed', 'success'],
  ['cancelled', 'cancelled'],
  ['refunded', 'cancelled'],
  ['rejected', 'cancelled'],
]);

/** What the many statuses come down to for the guest. */
export function orderState(order: OrderWithStatus | null | undefined): OrderState {
  return states.get(combinedStatus(order)) ?? 'pending';
}

/** A courier's statuses after which nobody comes. */
export const stoppedDelivery = ['cancelled', 'failed', 'refunded', 'rejected'];

/** An order's statuses after which nothing is served or charged. */
export const failedStatus = ['failed', 'refunded', 'cancelled', 'rejected'];
