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
      <app-state kind="error" [title]="'byod.pages.checkout-page.no-payment-method' | translate">
        <!-- The store has some: their code may have been out of reach. -->
        @if (state.paymentConfigs?.length) {
          <button type="button" class="ui-btn ui-btn-secondary" (click)="host.reloadPaymentComponent()">
            {{ 'buttons.retry' | translate }}
          </button>
        }
      </app-state>
    }
  `,
})
export class NoPaymentComponent {
  protected readonly state = inject(CheckoutState);
  protected readonly host = inject(PaymentHost);
}
