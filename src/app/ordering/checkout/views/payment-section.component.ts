import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../../../ui/widgets/icon.component';
import { TwSpecialReceiptComponent } from '../../checkout-extras/receipt-options/tw-special-receipt.component';
import { OrderChecks } from '../placing/order-checks';
import { CheckoutState } from '../state/checkout-state';
import { ContactForm } from '../state/contact-form';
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
  private readonly form = inject(ContactForm);

  protected openPaymentStep(): void {
    this.handOverContact();
    this.state.paymentStep = 2;
  }

  /** The method's form was made before the guest typed into the page's, and asks for the same. */
  private handOverContact(): void {
    for (const field of ['name', 'phone', 'email'] as const) {
      const { dirty, valid, value } = this.form.userFormGroup.controls[field];
      const twin = this.state.paymentInstance?.guestInputForm.get(field);
      if (dirty && valid && twin?.pristine) twin.setValue(value);
    }
  }
}
