import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'app-progress-dialog',
  imports: [MatProgressSpinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block p-6' },
  template: `
    <mat-progress-spinner
      mode="indeterminate"
      [diameter]="30"
      [attr.aria-label]="'global.please-wait' | translate"
    />
  `,
})
export class ProgressDialogComponent {}
