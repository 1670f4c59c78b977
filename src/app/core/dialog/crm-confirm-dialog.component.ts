import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import {
  MAT_DIALOG_DATA,
  MatDialogActions,
  MatDialogClose,
  MatDialogContent,
  MatDialogTitle,
} from '@angular/material/dialog';
import type { BoxData } from './dialog-controller';

/** A question whose texts are shown exactly as given. */
@Component({
  selector: 'app-confirm-dialog',
  imports: [MatButton, MatDialogActions, MatDialogClose, MatDialogContent, MatDialogTitle],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (data.title) {
      <h2 mat-dialog-title>{{ data.title }}</h2>
    }
    <mat-dialog-content>
      <p class="leading-normal whitespace-pre-line">{{ data.message }}</p>
    </mat-dialog-content>
    <!-- They fill their row, one row each where a text is long. -->
    <mat-dialog-actions class="gap-2 *:m-0! *:flex-auto">
      <button matButton type="button" mat-dialog-close="cancel">{{ data.cancel }}</button>
      <button matButton="filled" type="button" mat-dialog-close="confirm">{{ data.ok }}</button>
    </mat-dialog-actions>
  `,
})
export class CrmConfirmDialogComponent {
  protected readonly data = inject<BoxData>(MAT_DIALOG_DATA);
}
