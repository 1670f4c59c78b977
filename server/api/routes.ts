/*
 * Gathers the route tables of the api modules into one list. Each table maps a method and path,
 * such as "GET /api/v1/queue/ticket.json", to the handler that answers it. Importing a module also
 * runs its top level, which creates the state its handlers share, such as the array of tickets in
 * the queue.
 */
import type { Routes } from '../http';
import { addressRoutes } from './addresses';
import { checkoutRoutes } from './checkout';
import { checkoutExtraRoutes } from './checkout-extras';
import { diagnosticRoutes } from './diagnostics';
import { directoryRoutes } from './directory';
import { hotelRoutes } from './hotel';
import { locatorRoutes } from './locator';
import { loginRoutes } from './login';
import { loyaltyRoutes } from './loyalty';
import { mapRoutes } from './map';
import { memberRoutes } from './members';
import { membershipRoutes } from './membership';
import { menuRoutes } from './menu';
import { messageRoutes } from './messages';
import { orderControlRoutes } from './order-controls';
import { orderRoutes } from './orders';
import { paymentRoutes } from './payment';
import { socialLoginRoutes } from './social-login';
import { queueRoutes } from './queue';
import { startRoutes } from './start';
import { storeControlRoutes } from './store-controls';
import { storeSearchRoutes } from './store-search';
import { walletRoutes } from './wallet';

/**
 * A new table needs its import and an entry here. The tables stay separate objects, so equal keys
 * in two of them do not overwrite each other in this list.
 */
export const routes: Routes[] = [
  addressRoutes,
  checkoutRoutes,
  checkoutExtraRoutes,
  diagnosticRoutes,
  directoryRoutes,
  hotelRoutes,
  locatorRoutes,
  loginRoutes,
  socialLoginRoutes,
  loyaltyRoutes,
  mapRoutes,
  memberRoutes,
  membershipRoutes,
  menuRoutes,
  messageRoutes,
  orderControlRoutes,
  orderRoutes,
  paymentRoutes,
  queueRoutes,
  startRoutes,
  storeControlRoutes,
  storeSearchRoutes,
  walletRoutes,
];
