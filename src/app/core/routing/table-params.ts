import type { Params } from '@angular/router';

const ON_THE_WAY_TO_PAY = /\/(cart|checkout|pendingOrder|secure-verify)\b/;

/**
 * What becomes of the table in the address on the way to the next page. Where the guest sits is kept with their place, and a menu that is
 * opened names it again. Any other page would lead those to whom it is shown to that table, or take it along to another store.
 */
export const tableParams = (to: string): Params =>
  ON_THE_WAY_TO_PAY.test(to) ? {} : { spot: null, key: null };
