import type { Injector } from '@angular/core';
import type { DialogController } from './dialog-controller';
import type { DialogService } from './dialog.service';
import { OwnNotices } from './own-notices';

/** Fetched behind the first page, so that it is there when the line drops. */
export const appDialogCode = {
  kit: async () => (await import('@angular/material/dialog')).MatDialog,
  alert: () => import('./alert-dialog.component'),
  confirm: () => import('./confirm-dialog.component'),
  confirmCancel: () => import('./confirm-cancel-dialog.component'),
};

/** Gives the app its dialogs. */
export function provideAppDialogs(dialogs: DialogService, injector: Injector): void {
  const { kit, alert, confirm, confirmCancel } = appDialogCode;
  dialogs.setDialogController({ load: async (): Promise<DialogController> => injector.get(await kit()) });
  dialogs.setSnackBar(injector.get(OwnNotices));
  dialogs.setAlertComponent({ load: alert });
  dialogs.setConfirmComponent({ load: confirm });
  dialogs.setConfirmCancleComponent({ load: confirmCancel });
}
