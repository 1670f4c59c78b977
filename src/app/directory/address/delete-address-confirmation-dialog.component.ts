import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { dialogParts } from '../../core/dialog/dialog-parts';
import type { Address } from '../../model/member/member-records';

/** Answers true when the address is to go. */
@Component({
  selector: 'app-delete-address-confirmation-dialog',
  imports: [TranslatePipe, dialogParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2 mat-dialog-title>{{ 'directory.components.delivery.delete-address' | translate }}</h2>
    <mat-dialog-content>{{ address?.full }}</mat-dialog-content>
    <mat-dialog-actions class="gap-2 *:m-0! *:flex-auto">
      <button matButton type="button" [mat-dialog-close]="undefined">
        {{ 'buttons.cancel' | translate }}
      </button>
      <button matButton="filled" type="button" [mat-dialog-close]="true">
        {{ 'buttons.delete' | translate }}
      </button>
    </mat-dialog-actions>
  `,
})
export class DeleteAddressConfirmationDialogComponent {
  protected readonly address = inject<{ address?: Address }>(MAT_DIALOG_DATA).address;
}
