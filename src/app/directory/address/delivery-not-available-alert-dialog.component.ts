import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DirectoryContext } from '../../core/context/directory-context';
import { dialogParts } from '../../core/dialog/dialog-parts';

/** No store delivers to the address. */
@Component({
  selector: 'app-delivery-not-available-alert-dialog',
  imports: [TranslatePipe, dialogParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2 mat-dialog-title>{{ 'directory.components.delivery.not-available' | translate }}</h2>
    <mat-dialog-content>
      @if (address) {
        <p class="mb-2 font-semibold">{{ address.full }}</p>
      }
      <p>{{ 'directory.components.delivery.not-available-msg' | translate }}</p>
    </mat-dialog-content>
    <mat-dialog-actions align="end">
      <button type="button" class="ui-btn ui-btn-primary" mat-dialog-close>
        {{ 'buttons.ok' | translate }}
      </button>
    </mat-dialog-actions>
  `,
})
export class DeliveryNotAvailableAlertDialogComponent {
  protected readonly address = inject<{ showAddedAddress?: boolean }>(MAT_DIALOG_DATA).showAddedAddress
    ? inject(DirectoryContext).tempState.deliveryAddress
    : null;
}
