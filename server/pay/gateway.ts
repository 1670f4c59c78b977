import type { Order } from '../api/orders';
import type { ApiRequest } from '../http';
import type { Attempt } from './ledger';

/**
 * Plays a gateway for a new attempt. It pays with `settle`, declines with `refuse`, or leaves the order to `awaitPayment` and gives
 * what the app needs to go on (`paymentUrl`, `type`, `paymentInfo`, …), which is answered as `charge`.
 */
export type Gateway = (attempt: Attempt, order: Order, request: ApiRequest) => Record<string, unknown> | void;
