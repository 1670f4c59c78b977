import type { Order } from './order-record';

/** Each step outlasts the ten seconds after which the app asks again. */
export const STEP = 12_000;

/** What makes an order move by itself. */
export interface Clock {
  /** When the kitchen got the order. */
  start?: number;
  /** When the guest at the curb said "I am here". */
  checkedIn?: number;
  /** When a QR code or a transfer pays itself. */
  paysAt?: number;
  /** When the bank gives up. */
  failsAt?: number;
}

const STATUS = ['paid', 'received', 'received', 'ready', 'ready', 'completed'];
const DELIVERY = ['pending', 'accepted', 'picked', 'arrived', 'arrived', 'delivered'];
const AT_THE_CURB = ['checkedin', 'dispatched', 'picked'];

/** These wait for the guest to come to the till. */
const UNPLACED = ['preorder', 'prekiosk'];
/** Nothing is cooked for these. */
const PAYMENTS = ['checkout', 'membership', 'topup', 'ecredit'];

/** The kitchen begins before anything is paid. */
export const isCookedFirst = ({ type }: Order) => type === 'byod' || UNPLACED.includes(type);
/** Orders that bring credit or a membership. */
export const isSale = ({ type }: Order) => PAYMENTS.includes(type) && type !== 'checkout';

const DONE = { status: 'completed', ended: true };

function stepOf(steps: string[], since: number, now: number): string {
  return steps[Math.min(Math.max(0, Math.floor((now - since) / STEP)), steps.length - 1)] ?? '';
}

export function driverOf(orderId: number) {
  return {
    driver: { name: 'Ravi Kumar', phone: '+65 9555 0142' },
    deliveryTracker: { url: `/api/demo/orders/${orderId}/tracker` },
  };
}

/** The fields of an order that its clock decides at this moment. */
export function progressOf(order: Order, { start, checkedIn }: Clock, now: number): Partial<Order> {
  const { type } = order;
  if (checkedIn !== undefined) {
    const pickupStatus = stepOf(AT_THE_CURB, checkedIn, now);
    return { pickupStatus, ...(pickupStatus === 'picked' ? DONE : { status: 'ready' }) };
  }
  if (start === undefined || UNPLACED.includes(type)) return {};
  if (PAYMENTS.includes(type)) return DONE;
  if (type === 'byod' && !order.paid) return { status: 'received' };
  if (Number(order['pickup'] ?? order['schedule']) > now) return { status: 'scheduled' };

  const step = stepOf(STATUS, start, now);
  const status = step === 'paid' && !order.paid ? 'received' : step;
  if (order['pickupMethod'] === 'curbside')
    return { status: status === 'completed' ? 'ready' : status, pickupStatus: 'pending' };
  const deliveryStatus = stepOf(DELIVERY, start, now);
  return {
    status,
    ended: status === 'completed',
    // The card of a dine-in order shows the same steps, up to the table.
    ...((type === 'delivery' || type === 'dinein') && { deliveryStatus }),
    ...(type === 'delivery' && now - start >= 2 * STEP && driverOf(order.id)),
  };
}
