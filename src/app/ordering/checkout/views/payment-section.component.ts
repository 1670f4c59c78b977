import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { TwSpecialReceiptComponent } from '../../checkout-extras/receipt-options/tw-special-receipt.component';
import { PaymentHost } from '../payment-host/payment-host';
import { OrderChecks } from '../placing/order-checks';
import { CheckoutState } from '../state/checkout-state';
import { DiscountAreaComponent } from './discount-area.component';
import { NoPaymentComponent } from './no-payment.component';

/** How the guest pays, in one row that leads to the choice, and what lowers the price. */
@Component({
  selector: 'app-payment-section',
  imports: [
    DiscountAreaComponent,
    IconComponent,
    NoPaymentComponent,
    TranslatePipe,
    TwSpecialReceiptComponent,
  ],
  host: { class: 'block' },
  templateUrl: './payment-section.component.html',
})
export class PaymentSectionComponent {
  protected readonly state = inject(CheckoutState);
  protected readonly orderChecks = inject(OrderChecks);
  protected readonly host = inject(PaymentHost);
}
