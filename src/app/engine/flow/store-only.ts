import type { AuxInput } from '../../core/routing/modal-stack';

/** The store list takes this text for its whole input: mode and time stay as they are. */
export const STORE_ONLY = 'storeSelectionOnly' as unknown as AuxInput;

/** The same for another stall of a food court that delivers to the address of the order. */
export const STALL_ONLY = 'stallSelectionOnly' as unknown as AuxInput;
