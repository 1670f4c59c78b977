import { Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PaymentMethodHostDirective } from '../../../payment/framework/base/payment-method-host.directive';
import { PaymentSelectorComponent } from '../../../payment/framework/methods/payment-selector.component';
import { PaymentHost } from '../payment-host/payment-host';
import { CheckoutState } from '../state/checkout-state';
import { ActionBarComponent } from './action-bar.component';
import { NoPaymentComponent } from './no-payment.component';

/** For an order that the store has already: a table's bill, or one whose payment failed. */
@Component({
  selector: 'app-pay-only',
  imports: [
    ActionBarComponent,
    NoPaymentComponent,
    PaymentMethodHostDirective,
    PaymentSelectorComponent,
    TranslatePipe,
  ],
  host: { class: 'ui-page' },
  template: `
    <div class="ui-body px-edge pb-4 desktop:overscroll-auto">
      @if (state.supportedConfigs.length) {
        <div id="section-payment" class="mx-auto max-w-panel" [class.pt-4]="state.isPaymentFree">
          @if (!state.isPaymentFree) {
            <h2 class="ui-heading">{{ 'byod.pages.checkout-page.payment-methods' | translate }}</h2>
          }
          <div class="ui-card py-2">
            @if (!state.isPaymentFree) {
              <app-payment-selector
                class="mb-2"
                [supportedConfigs]="state.supportedConfigs"
                [selectedConfig]="state.selectedConfig"
                [expanded]="state.paymentMethodsExpanded"
                [selectedSubPayment]="state.selectedSubPayment"
                (expansionChanged)="state.paymentMethodsExpanded = $event"
                (selected)="host.paymentMethodSelected($event)"
                (subPaymentSelected)="host.subPaymentMethodSelected($event)"
              />
            }
            <ng-template paymentMethodHost />
          </div>
        </div>
      } @else {
        <app-no-payment class="h-full" />
      }
    </div>
    <app-action-bar [kind]="state.repaymentMode ? 'repayment' : 'bill'" />
  `,
})
export class PayOnlyComponent {
  protected readonly state = inject(CheckoutState);
  protected readonly host = inject(PaymentHost);
  private readonly paymentMethodHost = viewChild(PaymentMethodHostDirective);

  constructor() {
    this.host.paymentMethodHost = () => this.paymentMethodHost()?.viewContainerRef;
  }
}
