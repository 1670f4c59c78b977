import type { StorePlan } from '../stores';

/** Stores 500 to 512: the ways to pay. */
export const paymentStores: StorePlan[] = [];
