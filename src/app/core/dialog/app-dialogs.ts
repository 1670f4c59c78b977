import type { Injector } from '@angular/core';
import type { DialogController, SnackBarController } from './dialog-controller';
import type { DialogService } from './dialog.service';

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
    load: async () => (await import('./progress-dialog.component')).ProgressDialogComponent,
  });
  dialogs.setAlertComponent({
    load: async () => (await import('./alert-dialog.component')).AlertDialogComponent,
  });
  dialogs.setConfirmComponent({
    load: async () => (await import('./confirm-dialog.component')).ConfirmDialogComponent,
  });
  dialogs.setConfirmCancleComponent({
    load: async () => (await import('./confirm-cancel-dialog.component')).ConfirmCancelDialogComponent,
  });
}
