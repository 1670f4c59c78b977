import type { DialogComponent } from '../../../core/dialog/dialog-controller';

export const passcodeDialog: DialogComponent = {
  load: () => import('./passcode-dialog.component').then((m) => m.PasscodeDialogComponent),
};

export const confirmOrderDialog: DialogComponent = {
  load: () => import('./confirm-order-dialog.component').then((m) => m.ConfirmOrderDialogComponent),
};

export const outOfStockDialog: DialogComponent = {
  load: () =>
    import('./out-of-stock-cart-item-alert-dialog.component').then(
      (m) => m.OutOfStockCartItemAlertDialogComponent,
    ),
};
