import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';

/** Asks how the guest wants to order, and closes with that mode. */
@Component({
  selector: 'app-mode-selector',
  imports: [MatDialogClose, MatDialogTitle, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2 mat-dialog-title>{{ 'crm.home.home-page.please-select' | translate }}</h2>
    <div class="flex flex-col gap-2 px-6 pt-2 pb-6">
      @for (mode of data.modes; track mode) {
        <button type="button" class="ui-btn ui-btn-secondary" [mat-dialog-close]="mode">
          {{ 'modes.' + mode | translate }}
        </button>
      }
    </div>
  `,
})
export class ModeSelectorComponent {
  protected readonly data = inject<{ modes: string[] }>(MAT_DIALOG_DATA);
}
