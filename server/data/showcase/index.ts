/*
 * Joins the groups of demonstration stores into the one list that stores.ts finds plans in.
 */
import type { StorePlan } from '../store-plan';
import { appStores } from './apps';
import { bareStores } from './bare';
import { checkoutStores } from './checkout';
import { checkoutExtraStores } from './checkout-extras';
import { choiceStores } from './choices';
import { directoryStores } from './directory';
import { locatorStores } from './locator';
import { loginStores } from './login';
import { menuStores } from './menu';
import { paymentStores } from './payment';
import { trackingStores } from './tracking';

/**
 * Within a brand, listStores keeps this order. Ids must differ, as a later plan replaces an
 * earlier one with the same id.
 */
export const showcase: StorePlan[] = [
  ...menuStores,
  ...appStores,
  ...choiceStores,
  ...checkoutStores,
  ...paymentStores,
  ...trackingStores,
  ...checkoutExtraStores,
  ...directoryStores,
  ...locatorStores,
  ...loginStores,
  ...bareStores,
];
