import type { DialogComponent } from '../../../core/dialog/dialog-controller';

/** Asks before lines are dropped. */
export const clearInvalidCartDialog: DialogComponent = {
  load: () =>
    import('../../../engine/flow/clear-invalid-cart-item-confirm-dialog.component').then(
      (m) => m.ClearInvalidCartItemConfirmDialogComponent,
    ),
};
