import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatDialogActions, MatDialogClose, MatDialogContent } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';

/** Tells why no stores nearby can be shown. */
@Component({
  selector: 'app-blocked-location-alert-dialog',
  imports: [MatDialogActions, MatDialogClose, MatDialogContent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <mat-dialog-content>
      {{ 'directory.dialogs.blocked-location-alert-dialog.message' | translate }}
    </mat-dialog-content>
    <mat-dialog-actions align="end">
      <button type="button" class="ui-btn ui-btn-primary" [mat-dialog-close]="{ action: 'ok' }">
        {{ 'buttons.ok' | translate }}
      </button>
    </mat-dialog-actions>
  `,
})
export class BlockedLocationAlertDialogComponent {}
