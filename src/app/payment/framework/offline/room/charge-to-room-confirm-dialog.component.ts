import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import type { FormFieldRecord } from '../../../../model/forms/form-fields';
import { screenParts } from '../../../../ui/widgets/screen-parts';

/** Shows the guest which room is about to be charged. */
@Component({
  selector: 'app-charge-to-room-confirm-dialog',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [screenParts],
  template: `
    <app-sub-bar
      customCloseLogic
      [back]="false"
      [title]="'pay.components.pms.pms-charge-to-room.room-details' | translate"
      (closed)="dialog.close({ action: 'close' })"
    />
    <div class="px-6 pb-6 text-ink">
      <dl>
        @for (field of data.fields; track field.name) {
          @if (data.result[field.name]; as value) {
            <dt class="text-xs text-ink-soft">{{ field | i18n: data.lang : 'title' }}</dt>
            <dd class="mb-3 text-lg font-semibold wrap-anywhere">{{ value }}</dd>
          }
        }
      </dl>
      <p class="rounded-md bg-sunken p-3 text-sm">
        {{ 'pay.components.pms.pms-charge-to-room.tnc-text' | translate }}
      </p>
      <button
        type="button"
        class="ui-btn ui-btn-primary mt-4 w-full"
        (throttleClick)="dialog.close({ action: 'ok' })"
      >
        {{ 'buttons.confirm' | translate }}
      </button>
    </div>
  `,
})
export class ChargeToRoomConfirmDialogComponent {
  protected readonly data = inject<{
    result: Record<string, string>;
    fields: FormFieldRecord[];
    lang: string;
  }>(MAT_DIALOG_DATA);
  protected readonly dialog = inject<MatDialogRef<unknown, { action: 'ok' | 'close' }>>(MatDialogRef);
}
