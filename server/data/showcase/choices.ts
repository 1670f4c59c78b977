import type { StorePlan } from '../stores';

/** Stores 330 to 349: the item dialogs. */
export const choiceStores: StorePlan[] = [];
