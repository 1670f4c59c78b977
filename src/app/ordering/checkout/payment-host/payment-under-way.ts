import { Injectable, type OnDestroy } from '@angular/core';

/** A payment relies on its method, its component and the contact as they are: what would change them waits until it has ended. */
@Injectable()
export class PaymentUnderWay implements OnDestroy {
  private isOn = false;
  private waiting: (() => void)[] = [];

  begin(): void {
    this.isOn = true;
  }

  end(): void {
    this.isOn = false;
    for (const change of this.waiting.splice(0)) change();
  }

  /** Now, or after the payment. */
  afterwards(change: () => void): void {
    if (this.isOn) this.waiting.push(change);
    else change();
  }

  ngOnDestroy(): void {
    this.waiting = [];
  }
}
