import type { Routes } from '../http';
import { checkoutRoutes } from './checkout';
import { checkoutExtraRoutes } from './checkout-extras';
import { directoryRoutes } from './directory';
import { loginRoutes } from './login';
import { loyaltyRoutes } from './loyalty';
import { memberRoutes } from './members';
import { menuRoutes } from './menu';
import { orderControlRoutes } from './order-controls';
import { orderRoutes } from './orders';
import { paymentRoutes } from './payment';
import { startRoutes } from './start';

export const routes: Routes[] = [
  checkoutRoutes,
  checkoutExtraRoutes,
  directoryRoutes,
  loginRoutes,
  loyaltyRoutes,
  memberRoutes,
  menuRoutes,
  orderControlRoutes,
  orderRoutes,
  paymentRoutes,
  startRoutes,
];
