import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { FloatingBoxComponent } from './floating-box.component';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';

/** Asks how many share the bill; a discount card only counts for one person's share. */
@Component({
  selector: 'app-ph-discount-dining-in-dialog',
  imports: [FloatingBoxComponent, TranslatePipe, fieldParts],
  host: { class: 'block h-full' },
  template: `
    <app-floating-box
      [heading]="'byod.dialogs.ph-discount-dialog.ph-discount-diningin' | translate"
      (closed)="routingService.navigateCloseAllModal()"
    >
      <form [formGroup]="phDiscountDiningInForm" (ngSubmit)="handleGroupSizeSubmit()">
        <label class="ui-label" for="group-size">
          {{ 'byod.dialogs.ph-discount-dialog.enter-quantity' | translate }} *
        </label>
        <mat-form-field appearance="outline" subscriptSizing="dynamic">
          <!-- Selected, so that a typed 3 doesn't make 30 of the 0 that stands there. -->
          <input
            #field
            matInput
            id="group-size"
            type="number"
            inputmode="numeric"
            enterkeyhint="go"
            min="1"
            formControlName="groupSize"
            [errorStateMatcher]="matcher"
            [placeholder]="'byod.dialogs.ph-discount-dialog.eg-quantity' | translate"
            (focus)="field.select()"
            (input)="onInputChange(field.value)"
          />
        </mat-form-field>
        <p class="min-h-6 py-1 text-xs text-bad" role="alert">
          @if (isBelowCards) {
            !
            {{
              'byod.dialogs.ph-discount-dialog.discount-diningin-max-person' | translate: { seats: cardSize }
            }}
          }
        </p>
        <button type="submit" class="ui-btn ui-btn-primary w-full" [disabled]="!canProceed">
          {{ 'byod.dialogs.ph-discount-dialog.proceed' | translate }}
        </button>
      </form>
    </app-floating-box>
  `,
})
export default class PhDiscountDiningInDialogComponent extends BaseOrderPage {
  private readonly phDiscountCardService = inject(PhDiscountCardService);
  private readonly answer = new AnswerOnce();
  private readonly groupSize = this.phDiscountCardService.groupSize;
  private readonly entered = new FormControl(this.groupSize, [Validators.required, Validators.min(1)]);

  protected readonly cardSize = this.phDiscountCardService.getPhCardsAmount();
  protected readonly phDiscountDiningInForm = new FormGroup({ groupSize: this.entered });
  protected readonly matcher: ErrorStateMatcher = {
    isErrorState: () => (this.entered.hasError('required') && this.entered.touched) || this.isRefused,
  };

  protected get isBelowCards(): boolean {
    return (this.entered.value ?? 0) < this.cardSize;
  }

  protected get canProceed(): boolean {
    return this.entered.valid && !this.isRefused;
  }

  /** The first time, too small a number is only pointed out. */
  private get isRefused(): boolean {
    return this.groupSize !== 0 && this.isBelowCards;
  }

  protected onInputChange(typed: string): void {
    if (!(Number(typed) >= 1)) this.entered.setValue(null);
  }

  protected handleGroupSizeSubmit(): void {
    if (this.canProceed) this.answer.give({ groupSize: this.entered.value });
  }
}
