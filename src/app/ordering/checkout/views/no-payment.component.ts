import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { StateComponent } from '../../../ui/widgets/state.component';
import { CheckoutState } from '../state/checkout-state';

/** Stands in for the payment methods while they are on their way, and where there are none. */
@Component({
  selector: 'app-no-payment',
  imports: [StateComponent, TranslatePipe],
  host: { class: 'block' },
  template: `
    @if (state.isFindingMethods) {
      <app-state kind="loading" />
    } @else {
      <app-state kind="error" [title]="'byod.pages.checkout-page.no-payment-method' | translate" />
    }
  `,
})
export class NoPaymentComponent {
  protected readonly state = inject(CheckoutState);
}
