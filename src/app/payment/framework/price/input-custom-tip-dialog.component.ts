import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { AppContext } from '../../../core/context/app-context';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { fitsPrecision } from './tip-options';

export interface CustomTipData {
  value?: number | null;
  precision?: number;
  callback?: (answer: { tip: number } | null) => void;
}

/** Asks for a tip of the guest's own amount. */
@Component({
  selector: 'app-input-custom-tip-dialog',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [MatDialogTitle, fieldParts, screenParts],
  template: `
    <h2 mat-dialog-title>{{ 'pay.dialogs.custom-tip.title' | translate }}</h2>
    <form class="px-6 pb-6" [formGroup]="form" (ngSubmit)="confirm()">
      <label class="ui-label" for="custom-tip">{{ 'pay.dialogs.custom-tip.tips' | translate }}</label>
      <mat-form-field appearance="outline">
        <span matTextPrefix class="pr-1">{{ currencySign }}</span>
        <input
          matInput
          id="custom-tip"
          type="number"
          inputmode="decimal"
          autocomplete="off"
          enterkeyhint="go"
          placeholder="0"
          [attr.aria-label]="'pay.dialogs.custom-tip.tip-amount' | translate"
          [attr.min]="precision ? step : 0"
          [step]="step"
          [formControl]="amount"
        />
        <button
          matSuffix
          appIconButton="close"
          class="size-11"
          label="buttons.remove"
          size="20"
          (click)="amount.setValue(null)"
        ></button>
        <mat-error>
          @if (amount.hasError('required')) {
            {{ 'pay.dialogs.custom-tip.required' | translate }}
          } @else {
            {{ 'pay.dialogs.custom-tip.step' | translate: { step } }}
          }
        </mat-error>
      </mat-form-field>
      <div class="ui-actions mt-2">
        <button type="button" class="ui-btn ui-btn-secondary" (click)="close(null)">
          {{ 'pay.dialogs.custom-tip.cancel' | translate }}
        </button>
        <button class="ui-btn ui-btn-primary" [disabled]="!canConfirm()">
          {{ 'pay.dialogs.custom-tip.confirm' | translate }}
        </button>
      </div>
    </form>
  `,
})
export class InputCustomTipDialogComponent {
  private readonly data = inject<CustomTipData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);
  private readonly context = inject(AppContext);
  private isAnswered = false;

  protected readonly currencySign = this.context.currencySign || this.context.store?.currencySign || '$';
  protected readonly precision = this.data.precision ?? 0;
  protected readonly step = Number(`1e${-this.precision}`);
  protected readonly amount = new FormControl(this.data.value || null, [
    Validators.required,
    ({ value }) => (fitsPrecision(value, this.precision) ? null : { step: true }),
  ]);
  protected readonly form = new FormGroup({ amount: this.amount });

  protected canConfirm(): boolean {
    return this.amount.dirty && this.amount.valid;
  }

  protected confirm(): void {
    if (this.canConfirm()) this.close({ tip: Number(this.amount.value) });
  }

  protected close(answer: { tip: number } | null): void {
    if (this.isAnswered) return;
    this.isAnswered = true;
    this.data.callback?.(answer);
    this.dialog.close(answer ? 'confirm' : 'cancel');
  }
}
