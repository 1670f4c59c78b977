import { Injectable, type OnDestroy, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';

/** A payment relies on its method, its component and the contact as they are: what would change them waits until it has ended. */
@Injectable()
export class PaymentUnderWay implements OnDestroy {
  private readonly orderContext = inject(OrderContext);
  private waiting: (() => void)[] = [];

  begin(): void {
    this.orderContext.isPaying = true;
  }

  end(): void {
    this.orderContext.isPaying = false;
    for (const change of this.waiting.splice(0)) change();
  }

  /** Now, or after the payment. */
  afterwards(change: () => void): void {
    if (this.orderContext.isPaying) this.waiting.push(change);
    else change();
  }

  ngOnDestroy(): void {
    this.waiting = [];
    this.orderContext.isPaying = false;
  }
}
