import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { MatHint } from '@angular/material/form-field';
import { TranslateService } from '@ngx-translate/core';
import { DialogService } from '../../core/dialog/dialog.service';
import { EwalletService } from '../../core/member/ewallet.service';
import { fieldParts } from '../../ui/widgets/controls/field-parts';
import { screenParts } from '../../ui/widgets/screen-parts';

export type CustomAmountResult = { customAmount: string } | 'cancel';

/** Asks for a top-up in whole units of the currency. */
@Component({
  selector: 'app-ewallet-custom-amount',
  imports: [MatDialogTitle, MatHint, fieldParts, screenParts],
  template: `
    @let title = 'crm.ewallet.ewallet-custome-amount-component.title' | translate;
    <h2 mat-dialog-title>{{ title }}</h2>
    <form class="px-6 pb-6" (submit)="$event.preventDefault(); confirm()">
      <mat-form-field appearance="outline">
        <span matTextPrefix class="pr-1 whitespace-nowrap"
          >{{ topupLimitObj.currency }} {{ topupLimitObj.currencySign }}</span
        >
        <input
          #field
          matInput
          inputmode="numeric"
          autocomplete="off"
          enterkeyhint="go"
          [attr.aria-label]="title"
          (input)="onChanged(field)"
        />
        @if (value) {
          <button
            matSuffix
            appIconButton="close"
            class="size-11"
            label="crm.ewallet.ewallet-custome-amount-component.clear"
            size="20"
            (click)="value = field.value = ''; field.focus()"
          ></button>
        }
        @if (max) {
          <mat-hint>{{
            'crm.ewallet.ewallet-custome-amount-component.warning' | translate: topupLimitObj
          }}</mat-hint>
        }
      </mat-form-field>
      <div class="ui-actions mt-4">
        @if (data.showCancel) {
          <button type="button" class="ui-btn ui-btn-secondary" (click)="dialog.close('cancel')">
            {{ 'crm.ewallet.ewallet-custome-amount-component.cancel' | translate }}
          </button>
        }
        <button class="ui-btn ui-btn-primary">
          {{ 'crm.ewallet.ewallet-custome-amount-component.comfirm' | translate }}
        </button>
      </div>
    </form>
  `,
})
export class EwalletCustomAmountComponent {
  private readonly ewalletService = inject(EwalletService);
  private readonly dialogService = inject(DialogService);
  private readonly t = inject(TranslateService);

  protected readonly data = inject<{ showCancel?: boolean }>(MAT_DIALOG_DATA);
  protected readonly dialog = inject<MatDialogRef<unknown, CustomAmountResult>>(MatDialogRef);
  protected readonly max = this.ewalletService.getFreeInputMax();
  protected readonly topupLimitObj = {
    currency: this.ewalletService.getMemberEwallectCurrency(),
    currencySign: this.ewalletService.getMemberEwallectCurrencySign(),
    max: this.max,
  };
  protected value = '';

  protected onChanged(field: HTMLInputElement): void {
    this.value = field.value.replace(/\D/g, '');
    if (field.value !== this.value) field.value = this.value;
  }

  protected confirm(): void {
    if (!this.max || Number(this.value) <= this.max) return this.dialog.close({ customAmount: this.value });
    this.dialogService.showToast(
      this.t.instant('crm.ewallet.ewallet-custome-amount-component.max-limit-toast', this.topupLimitObj),
    );
  }
}
