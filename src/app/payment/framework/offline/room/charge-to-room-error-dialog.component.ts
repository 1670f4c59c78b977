import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { screenParts } from '../../../../ui/widgets/screen-parts';

/** Tells why a room can't be charged. */
@Component({
  selector: 'app-charge-to-room-error-dialog',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [screenParts],
  template: `
    <app-sub-bar
      customCloseLogic
      [back]="false"
      [title]="'pay.components.pms.pms-charge-to-room.error' | translate"
      (closed)="dialog.close({ action: 'close' })"
    />
    <div class="px-6 pb-6 text-ink">
      <p class="text-center" role="alert">{{ data.message }}</p>
      <div class="ui-actions mt-6">
        <button
          type="button"
          class="ui-btn"
          [class]="data.noPostError ? 'ui-btn-primary w-full' : 'ui-btn-secondary'"
          (throttleClick)="dialog.close({ action: 'backToCart' })"
        >
          {{ 'pay.components.pms.pms-charge-to-room.back-to-cart' | translate }}
        </button>
        @if (!data.noPostError) {
          <button
            type="button"
            class="ui-btn ui-btn-primary"
            (throttleClick)="dialog.close({ action: 'retry' })"
          >
            {{ 'buttons.retry' | translate }}
          </button>
        }
      </div>
    </div>
  `,
})
export class ChargeToRoomErrorDialogComponent {
  protected readonly data = inject<{ noPostError: boolean; message: string }>(MAT_DIALOG_DATA);
  protected readonly dialog =
    inject<MatDialogRef<unknown, { action: 'backToCart' | 'retry' | 'close' }>>(MatDialogRef);
}
