import { Component, type OnInit } from '@angular/core';
import { BasePaymentComponent } from '../base/base-payment.component';
import type { PaymentStarted } from '../base/host-contract';
import { GuestInfoComponent } from '../guest/guest-info.component';

/** Stands in the payment's place while the order costs nothing. */
@Component({
  selector: 'app-payment-free',
  imports: [GuestInfoComponent],
  template: `
    @if (isShowGuestInfoForm()) {
      <app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />
    }
  `,
})
export class PaymentFreeComponent extends BasePaymentComponent implements OnInit {
  protected override readonly loadsSavedCards = false;
  protected override readonly followsMember = false;

  override ngOnInit(): void {
    super.ngOnInit();
    this.paymentInfoIsValid = true;
  }

  startPayment(ok: PaymentStarted): void {
    ok({ async: false, charge: {} });
  }
}
