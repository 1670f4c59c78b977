import type { StorePlan } from '../stores';

/** Stores 400 to 413: cart and checkout. */
export const checkoutStores: StorePlan[] = [];
