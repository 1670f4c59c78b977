import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { dialogParts } from '../../core/dialog/dialog-parts';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Tells why the order can't be had at the chosen time. */
@Component({
  selector: 'app-outdated-selected-time-alert-dialog',
  imports: [dialogParts, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2 mat-dialog-title>{{ 'byod.dialogs.outdated-selected-time-alert-dialog.warning' | translate }}</h2>
    <mat-dialog-content>
      <p class="mb-4">{{ reason | translate }}</p>
    </mat-dialog-content>
    <mat-dialog-actions align="center">
      <button matButton="filled" type="button" (throttleClick)="yesClicked()">
        {{ 'byod.components.no-service.change-time' | translate }}
      </button>
    </mat-dialog-actions>
  `,
})
export default class OutdatedSelectedTimeAlertDialogComponent {
  protected readonly reason =
    inject<{ reason?: string } | null>(MAT_DIALOG_DATA)?.reason ??
    'byod.dialogs.outdated-selected-time-alert-dialog.expired-time';
  private readonly dialog =
    inject<MatDialogRef<OutdatedSelectedTimeAlertDialogComponent, { action: 'yes' | 'no' }>>(MatDialogRef);

  yesClicked(): void {
    this.dialog.close({ action: 'yes' });
  }

  noClicked(): void {
    this.dialog.close({ action: 'no' });
  }
}
