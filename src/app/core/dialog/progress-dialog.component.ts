import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'app-progress-dialog',
  imports: [MatProgressSpinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="p-6">
      <mat-progress-spinner
        mode="indeterminate"
        [diameter]="30"
        [attr.aria-label]="'global.please-wait' | translate"
      />
    </div>
  `,
})
export class ProgressDialogComponent {}
