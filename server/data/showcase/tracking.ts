import type { StorePlan } from '../stores';

/** Stores 600 to 612: placed orders. */
export const trackingStores: StorePlan[] = [];
