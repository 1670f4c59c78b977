import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { DialogService } from '../../../core/dialog/dialog.service';
import { SecureFrameComponent } from './secure-frame.component';

export type SecureVerifyResult = 'success' | 'failed';

export interface SecureVerifyInput {
  body?: string;
  url?: string;
  callback?: (result: SecureVerifyResult) => void;
}

/** A bank's 3-D Secure page. It has no buttons: a tap beside it is the guest's way out, so it never fills the screen. */
@Component({
  selector: 'app-secure-verify-dialog',
  imports: [SecureFrameComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-secure-frame
      class="h-[calc(100dvh-96px)] w-[min(700px,100vw-32px)] [@media(min-width:768px)]:max-h-[700px]"
      [body]="data.body"
      [url]="data.url"
      (posted)="hear($event)"
      (refused)="refuse()"
    />
  `,
})
export class SecureVerifyDialogComponent {
  protected readonly data = inject<SecureVerifyInput>(MAT_DIALOG_DATA);

  private readonly dialog = inject(MatDialogRef).addPanelClass('max-w-none!');
  private readonly dialogService = inject(DialogService);
  private isDecided = false;

  protected hear(message: unknown): void {
    if (this.isDecided || (message !== 'success' && message !== 'failed')) return;
    this.isDecided = true;
    this.dialog.close(message);
    this.data.callback?.(message);
  }

  protected refuse(): void {
    // The dialog is still being drawn.
    queueMicrotask(() => {
      this.dialog.close();
      this.dialogService.superloading(false);
      this.dialogService.showAlert('byod.pages.checkout-page.payment-failed', 'pay.gateway-unavailable');
    });
  }
}
