import { Component, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type AbstractControl, FormControl, FormGroup, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, audit } from 'rxjs';
import type { PostedAnswer } from '../../../model/order/payment';
import { CrossFieldErrorMatcher } from '../../../ui/behaviours/cross-field-error-matcher';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { BasePaymentComponent } from '../base/base-payment.component';
import type { PaymentStarted } from '../base/host-contract';
import { GuestInfoComponent } from '../guest/guest-info.component';

/** Cash to the rider, who may want to know how much change to bring. */
@Component({
  selector: 'app-cod-cash',
  imports: [TranslatePipe, GuestInfoComponent, fieldParts],
  template: `
    @if (showHowMuchUi) {
      @let heading = 'pay.components.cod-cash.change-for-how-much' | translate;
      <div [formGroup]="changeForm">
        <label class="ui-label" for="cod-cash-number">{{ heading }}</label>
        <mat-form-field appearance="outline">
          <input
            matInput
            id="cod-cash-number"
            type="number"
            inputmode="decimal"
            autocomplete="off"
            formControlName="cashNumber"
            [placeholder]="
              'pay.components.cod-cash.change-for-how-much-placeholder' | translate: orderManager.store ?? {}
            "
            [errorStateMatcher]="matcher"
          />
          <mat-error>
            @if (cashNumber.hasError('required')) {
              {{ heading }} <strong>{{ 'pay.components.cod-cash.is-required' | translate }}</strong>
            } @else {
              {{ 'pay.components.cod-cash.change-cash-error' | translate }}
            }
          </mat-error>
        </mat-form-field>
      </div>
    }
    @if (showHowMuchUi || isShowGuestInfoForm()) {
      <app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />
    }
  `,
})
export default class CodCashComponent extends BasePaymentComponent implements OnInit {
  override paymentConfig = this.findPaymentConfig({ gateway: 'cash', method: 'cod' });

  protected readonly showHowMuchUi =
    this.orderManager.mode === 'delivery' &&
    !!this.paymentConfig.showCodIntendedPayAmount &&
    this.getPostPrice() > 0;
  protected readonly cashNumber = new FormControl<number | null>(
    null,
    this.paymentConfig.intendedPayAmountOptional ? [] : Validators.required,
  );
  protected readonly changeForm = new FormGroup({ cashNumber: this.cashNumber }, (form) =>
    this.coversTotal(form),
  );
  protected readonly matcher = new CrossFieldErrorMatcher('cashNumberInvalid');
  protected override readonly loadsSavedCards = false;

  override ngOnInit(): void {
    super.ngOnInit();
    this.cashNumberChangeHandle();
    this.changeForm.statusChanges.subscribe(() => this.cashNumberChangeHandle());
    // A tip or a code changes the total, which the page may write on the order only after it has told of it.
    (this.calculateSubject$ ?? EMPTY)
      .pipe(
        audit(() => Promise.resolve()),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.changeForm.updateValueAndValidity());
  }

  override touchFields(): void {
    this.changeForm.markAllAsTouched();
    super.touchFields();
  }

  startPayment(ok: PaymentStarted): void {
    ok({ async: false, charge: this.makeCharge() });
  }

  override paymentUniqueHandle({ data }: PostedAnswer): void {
    this.orderContext.setCheckoutPageHandleParams({ order: data });
  }

  private cashNumberChangeHandle(): void {
    this.paymentInfoIsValid = !this.showHowMuchUi || this.changeForm.valid;
    this.orderContext.codCashNumber = (this.changeForm.valid && this.cashNumber.value) || 0;
  }

  private coversTotal(form: AbstractControl) {
    const amount = form.value.cashNumber as number | null;
    return amount !== null && amount < this.getPostPrice() ? { cashNumberInvalid: true } : null;
  }
}
