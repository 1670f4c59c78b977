import { cents, fail, type Bill } from './bill';
import type { Json } from './lines';

const MINIMUM = 15;
export const COURIER_MINUTES = 35;
const BELOW_MINIMUM = 492;

export function applyDelivery(bill: Bill): void {
  if (bill.order['type'] !== 'delivery') return;
  const fee = bill.store.menu.deliveryCharge;
  bill.shipping = bill.onTheHouse ? 0 : cents(fee);
  bill.answer['courier'] = {
    name: 'Forkly Riders',
    type: 'forkly-riders',
    partner: 'forkly',
    minimum: MINIMUM,
    fee,
  };
  if (bill.total < cents(MINIMUM))
    fail(bill, BELOW_MINIMUM, `We deliver from $${MINIMUM}.`, { minDeliveryTotal: MINIMUM });
}

/** The riders take the dishes of all stalls of a food court along: together they have to be worth the way. */
export function allowTogether(stalls: Json[]): void {
  if (stalls.reduce((sum, { total }) => sum + cents(total), 0) < cents(MINIMUM)) return;
  for (const stall of stalls)
    if ((stall['exception'] as Json | undefined)?.['code'] === BELOW_MINIMUM) {
      delete stall['exception'];
      delete stall['status'];
    }
}
