import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { AdyenNativeComponent } from '../../ordering/checkout-extras/drop-in/adyen-native.component';
import { type AdyenDialogInput, AdyenService } from '../../payment/gateways/adyen/adyen.service';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Adyen's drop-in over a member's checkout. As a modal it would take the place of the page that posts the order. */
@Component({
  selector: 'app-drop-in-dialog',
  imports: [AdyenNativeComponent, screenParts],
  template: `
    <div class="max-h-[90dvh] overflow-y-auto px-4 pb-4">
      <div class="flex h-14 items-center justify-between">
        <h2 class="text-lg font-semibold">{{ 'payments.adyen' | translate }}</h2>
        @if (canClose()) {
          <button appIconButton="close" class="-mr-2" label="buttons.close" (click)="dialog.close()"></button>
        }
      </div>
      <app-adyen-native
        [paymentConfig]="input.paymentConfig"
        [postOrder]="input.postOrder"
        [topUp]="input.topUp"
        [dialogService_]="input.dialogService"
      />
    </div>
  `,
})
export class DropInDialogComponent {
  protected readonly input = inject<AdyenDialogInput>(MAT_DIALOG_DATA);
  protected readonly dialog = inject(MatDialogRef);
  protected readonly canClose = inject(AdyenService).adyenShowBackIcon;

  constructor() {
    this.canClose.set(true);
  }
}
