import type { StorePlan } from '../stores';

/** Stores 700 to 712: the directory. */
export const directoryStores: StorePlan[] = [];
