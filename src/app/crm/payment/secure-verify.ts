import type { DialogHandle, DialogOptions } from '../../core/dialog/dialog-controller';
import type { DialogService } from '../../core/dialog/dialog.service';
import {
  SecureVerifyDialogComponent,
  type SecureVerifyInput,
} from '../../payment/framework/cards/secure-verify-dialog.component';

/** Shows a bank's 3-D Secure page. Its code comes with the paying page: by now the order is posted. */
export function openSecureVerify(
  dialogService: DialogService,
  body: string,
  callback?: SecureVerifyInput['callback'],
  options: DialogOptions = {},
): DialogHandle {
  return dialogService.openDialog(
    SecureVerifyDialogComponent,
    { body, callback },
    { ariaLabel: '3-D Secure', ...options },
  );
}
