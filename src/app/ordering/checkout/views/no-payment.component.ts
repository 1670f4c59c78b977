import { Component, inject } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { PaymentHost } from '../payment-host/payment-host';
import { CheckoutState } from '../state/checkout-state';

/** Stands in for the payment methods while they are on their way, and where there are none. */
@Component({
  selector: 'app-no-payment',
  imports: [screenParts],
  host: { class: 'block' },
  template: `
    @if (state.isFindingMethods) {
      <app-state kind="loading" />
    } @else {
      <!-- The store may have some whose code was out of reach. -->
      <app-state
        [kind]="state.paymentConfigs?.length ? 'failed' : 'error'"
        [title]="'byod.pages.checkout-page.no-payment-method' | translate"
        (retried)="host.reloadPaymentComponent()"
      />
    }
  `,
})
export class NoPaymentComponent {
  protected readonly state = inject(CheckoutState);
  protected readonly host = inject(PaymentHost);
}
