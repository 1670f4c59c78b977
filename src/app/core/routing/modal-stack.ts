import type { NavigationExtras } from '@angular/router';

/** Handed to a modal page by its opener. Both hold the same record, so changes are seen on either side. */
// Every modal has an input of its own.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type AuxInput = Record<string, any>;

/** Router options of a modal, and flags that travel with it. */
export interface AuxExtras extends NavigationExtras {
  /** False keeps the modal open after it has answered. */
  autoClose?: boolean;
  [flag: string]: unknown;
}

/** One opened modal. */
export interface AuxProfile {
  id?: number;
  path?: string;
  input?: AuxInput;
  extras?: AuxExtras;
  /** Shown at the bottom of the screen. */
  type?: 'bottom';
}
