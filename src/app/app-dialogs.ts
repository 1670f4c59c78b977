import type { Injector } from '@angular/core';
import type { DialogController, SnackBarController } from './core/dialog/dialog-controller';
import type { DialogService } from './core/dialog/dialog.service';

/** Gives the app its dialogs. Kit and components are loaded with the first of them. */
export function provideAppDialogs(dialogs: DialogService, injector: Injector): void {
  dialogs.setDialogController({
    load: async (): Promise<DialogController> =>
      injector.get((await import('@angular/material/dialog')).MatDialog),
  });
  dialogs.setSnackBar({
    load: async (): Promise<SnackBarController> =>
      injector.get((await import('@angular/material/snack-bar')).MatSnackBar),
  });
  dialogs.setSuperLoaderComponent({
    load: async () => (await import('./core/dialog/progress-dialog.component')).ProgressDialogComponent,
  });
  dialogs.setAlertComponent({
    load: async () => (await import('./core/dialog/alert-dialog.component')).AlertDialogComponent,
  });
  dialogs.setConfirmComponent({
    load: async () => (await import('./core/dialog/confirm-dialog.component')).ConfirmDialogComponent,
  });
  dialogs.setConfirmCancleComponent({
    load: async () =>
      (await import('./core/dialog/confirm-cancel-dialog.component')).ConfirmCancelDialogComponent,
  });
}
