import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';

export interface VerifyDeleteAnswer {
  action: 'confirm' | 'close';
}

/** The last question before an account is deleted. Keeping it is the easy answer. */
@Component({
  selector: 'app-verify-delete',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="flex w-80 max-w-full flex-col gap-2 p-6 text-center">
      <h2 class="text-lg font-semibold">
        {{ 'crm.membership.delete-account-page.confirm-title' | translate }}
      </h2>
      <p class="mb-2 text-ink-soft">
        {{ 'crm.membership.delete-account-page.confirm-description' | translate }}
      </p>
      <button type="button" class="ui-btn ui-btn-text text-bad" (click)="confirmClicked()">
        {{ 'crm.membership.delete-account-page.confirm-confirm' | translate }}
      </button>
      <button type="button" class="ui-btn ui-btn-primary" cdkFocusInitial (click)="closeClicked()">
        {{ 'crm.membership.delete-account-page.confirm-cancel' | translate }}
      </button>
    </div>
  `,
})
export class VerifyDeleteComponent {
  private readonly dialogRef = inject<MatDialogRef<unknown, VerifyDeleteAnswer>>(MatDialogRef);

  protected confirmClicked(): void {
    this.dialogRef.close({ action: 'confirm' });
  }

  protected closeClicked(): void {
    this.dialogRef.close({ action: 'close' });
  }
}
