import { Component, type ElementRef, inject, viewChild } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { TwSpecialReceiptComponent } from '../../checkout-extras/receipt-options/tw-special-receipt.component';
import { PaymentHost } from '../payment-host/payment-host';
import { OrderChecks } from '../placing/order-checks';
import { CheckoutState } from '../state/checkout-state';
import { DiscountAreaComponent } from './discount-area.component';
import { NoPaymentComponent } from './no-payment.component';

/** How the guest pays, in one row that leads to the choice, and what lowers the price. */
@Component({
  selector: 'app-payment-section',
  imports: [DiscountAreaComponent, NoPaymentComponent, TwSpecialReceiptComponent, screenParts],
  host: { class: 'block', '(document:click)': 'tappedMeanwhile($event)' },
  templateUrl: './payment-section.component.html',
})
export class PaymentSectionComponent {
  protected readonly state = inject(CheckoutState);
  protected readonly orderChecks = inject(OrderChecks);
  protected readonly host = inject(PaymentHost);
  private readonly choice = viewChild<ElementRef<Element>>('choice');

  /** While the sum is worked out, the busy sign covers the page. The way to the choice needn't wait for it. */
  protected tappedMeanwhile({ target, clientX, clientY }: MouseEvent): void {
    const button = this.choice()?.nativeElement;
    if (!button || !this.state.calingOrder || !(target as Element).closest('app-progress-layer')) return;
    if (document.elementsFromPoint(clientX, clientY).includes(button)) this.host.openPaymentStep();
  }
}
