import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import {
  MAT_DIALOG_DATA,
  MatDialogActions,
  MatDialogClose,
  MatDialogContent,
  MatDialogTitle,
} from '@angular/material/dialog';
import type { BoxData } from '../../core/dialog/dialog-controller';

@Component({
  selector: 'app-confirm-dialog',
  imports: [MatButton, MatDialogActions, MatDialogClose, MatDialogContent, MatDialogTitle],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2 mat-dialog-title>{{ data.title }}</h2>
    <mat-dialog-content>
      <p>{{ data.message }}</p>
    </mat-dialog-content>
    <mat-dialog-actions align="end">
      <button matButton type="button" mat-dialog-close="cancel" (click)="data.callback?.(null)">
        {{ data.cancel || 'Cancel' }}
      </button>
      <button matButton type="button" mat-dialog-close="confirm" (click)="data.callback?.('OK')">
        {{ data.ok || 'Ok' }}
      </button>
    </mat-dialog-actions>
  `,
})
export class TestConfirmDialogComponent {
  protected readonly data = inject<BoxData>(MAT_DIALOG_DATA);
}
