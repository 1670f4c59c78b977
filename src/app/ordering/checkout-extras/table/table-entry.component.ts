import { Component, input, output } from '@angular/core';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import type { TableLookup } from './table-lookup';

/** The screen on which a table's number or code is typed. */
@Component({
  selector: 'app-table-entry',
  imports: [fieldParts, screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [back]="false" [close]="false" [title]="text('title') | translate" />
    <div class="ui-body px-4">
      <form class="mx-auto max-w-100 py-8">
        <mat-form-field appearance="outline">
          <input
            matInput
            autocomplete="off"
            [attr.autocapitalize]="kind() === 'no' ? 'characters' : 'off'"
            spellcheck="false"
            enterkeyhint="go"
            [name]="kind() === 'no' ? 'tableNo' : 'tableCode'"
            [attr.aria-label]="text('title') | translate"
            [placeholder]="text('placeholder') | translate"
            [formControl]="lookup().field"
          />
          <mat-error>
            <app-icon class="align-text-bottom" source="mat" name="warning" size="14" />
            {{ text('error-input') | translate }}
          </mat-error>
        </mat-form-field>
        <div class="ui-actions mt-3">
          <button type="button" class="ui-btn ui-btn-secondary flex-1" (click)="cancelled.emit()">
            {{ text('cancel') | translate }}
          </button>
          <button
            type="submit"
            class="ui-btn ui-btn-primary"
            [attr.aria-busy]="lookup().isBusy()"
            (throttleClick)="confirmed.emit()"
          >
            {{ text('confirm') | translate }}
          </button>
        </div>
      </form>
    </div>
  `,
})
export class TableEntryComponent {
  readonly kind = input.required<'no' | 'code'>();
  readonly lookup = input.required<TableLookup>();
  readonly confirmed = output();
  readonly cancelled = output();

  protected text(name: string): string {
    return this.kind() === 'no'
      ? `byod.dialogs.input-table-no-dialog.${name}`
      : `byod.dialogs.input-table-code-dialog.${name}`;
  }
}
