import { Directive, Input } from '@angular/core';
import { ReceiptView } from '../receipt/receipt-view';

/** What the card and its information section both ask about the order. */
@Directive()
export abstract class CardView extends ReceiptView {
  /** The order belongs to a food court. */
  @Input() court = false;

  isVirtualWebStore(): boolean {
    return this.order.type === 'web' && !!this.order.store?.virtual;
  }
}
