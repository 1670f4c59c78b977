import { Directive, ViewContainerRef, inject } from '@angular/core';

/** Marks where a page shows the payment method that the guest chose. */
@Directive({ selector: '[paymentMethodHost]' })
export class PaymentMethodHostDirective {
  readonly viewContainerRef = inject(ViewContainerRef);
}
