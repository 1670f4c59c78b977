import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { AppContext } from '../../core/context/app-context';
import { dialogParts } from '../../core/dialog/dialog-parts';
import { screenParts } from '../../ui/widgets/screen-parts';

/** A link names an item that this store doesn't have. */
@Component({
  selector: 'app-item-not-available-dialog',
  imports: [dialogParts, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2 mat-dialog-title>{{ 'byod.dialogs.item-not-available-dialog.item-not-available' | translate }}</h2>
    <mat-dialog-content>
      <p>
        {{
          'byod.dialogs.item-not-available-dialog.item-not-available-in-store'
            | translate: { item: data.item | i18n: context.userLang }
        }}
      </p>
      <p>{{ 'byod.dialogs.item-not-available-dialog.item-not-available-confirm' | translate }}</p>
    </mat-dialog-content>
    <mat-dialog-actions align="center">
      <button matButton="outlined" type="button" (click)="stayClicked()">
        {{ 'byod.dialogs.item-not-available-dialog.stay' | translate }}
      </button>
      <button matButton="filled" type="button" (throttleClick)="changeStoreClicked()">
        {{ 'byod.dialogs.item-not-available-dialog.change-store' | translate }}
      </button>
    </mat-dialog-actions>
  `,
})
export class ItemNotAvailableDialogComponent {
  protected readonly context = inject(AppContext);
  protected readonly data = inject<{ item?: object }>(MAT_DIALOG_DATA);
  private readonly dialog =
    inject<MatDialogRef<ItemNotAvailableDialogComponent, { action: 'stay' | 'changeStore' }>>(MatDialogRef);

  stayClicked(): void {
    this.dialog.close({ action: 'stay' });
  }

  changeStoreClicked(): void {
    this.dialog.close({ action: 'changeStore' });
  }
}
