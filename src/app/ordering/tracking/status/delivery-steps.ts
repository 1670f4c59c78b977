import type { PlacedOrder } from '../../../model/order/placed-order';
import type { Step } from '../../../ui/widgets/status/step-row.component';
import { stoppedDelivery } from './order-state';

/** A part of the way to the guest, with the courier's statuses that mean it. */
type DeliveryStep = Omit<Step, 'title'> & { name: string; statuses: string[] };

const allSteps: DeliveryStep[] = [
  { name: 'confirming-order', icon: 'library_books', statuses: ['pending'] },
  {
    name: 'preparing-order',
    icon: 'outdoor_grill',
    statuses: ['accepted', 'allocated', 'allocating', 'assigning'],
  },
  { name: 'delivering', icon: 'vx_delivery_bike', source: 'custom', statuses: ['picked'] },
  { name: 'nearby', statuses: ['arrived'] },
  { name: 'delivered', icon: 'house', statuses: ['delivered', 'completed'] },
];
const ownSteps = allSteps.filter(({ name }) => name !== 'nearby');

type Tracked = PlacedOrder | null | undefined;

/** Only outside couriers tell when they are near. */
const isBroughtByStore = (order: Tracked) => !!order && (order.courier?.type || 'self') === 'self';

export const deliverySteps = (order: Tracked) => (isBroughtByStore(order) ? ownSteps : allSteps);

/** Where the order is on its way; −1 once nobody comes. The kitchen may have begun before a courier is found. */
export function deliveryStepOf(order: Tracked, isDeliveredOnArrival: boolean): number {
  let status = order?.deliveryStatus?.toLowerCase() ?? '';
  if (stoppedDelivery.includes(status)) return -1;
  if (isBroughtByStore(order) && status === 'arrived') status = isDeliveredOnArrival ? 'delivered' : 'picked';
  const isCooked = ['received', 'ready'].includes(order?.status ?? '');
  return Math.max(
    +isCooked,
    deliverySteps(order).findIndex(({ statuses }) => statuses.includes(status)),
  );
}
