import type { DialogComponent } from '../../core/dialog/dialog-controller';

/** Asks before lines are dropped. */
export const clearInvalidCartDialog: DialogComponent = {
  load: () => import('./clear-invalid-cart-item-confirm-dialog.component'),
};
