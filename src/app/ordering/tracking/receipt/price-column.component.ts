import { Component, Input } from '@angular/core';
import type { PlacedItem, PlacedLine } from '../../../model/order/placed-order';
import { PointDisplayPipe } from '../../../ui/formatters/point-display.pipe';
import { PriceDisplayPipe } from '../../../ui/formatters/price-display.pipe';
import { type ColumnPrice, choicePrice, linePrice } from './line-price';
import { ReceiptView } from './receipt-view';

/** The price of a line, or of one `choice` in it. */
@Component({
  selector: 'app-price-column',
  imports: [PointDisplayPipe, PriceDisplayPipe],
  host: {
    class: 'price-col flex flex-none items-center gap-1 whitespace-nowrap',
    '[class.price-col-points]': 'price.isPointsLine',
  },
  template: `
    @let shown = price;
    @if (shown.amount !== undefined) {
      <span>{{ shown.amount | priceDisplay: true : context }}</span>
    }
    @if (shown.points !== undefined) {
      @if (!choice) {
        <img class="icon-pt animation -my-1" src="assets/images/icon_pt.svg" alt="" width="25" height="25" />
      }
      <span>{{ shown.points | pointDisplay }}</span>
    }
  `,
})
export class PriceColumnComponent extends ReceiptView {
  @Input({ required: true }) line!: PlacedLine;
  @Input() choice?: PlacedItem;

  protected get price(): ColumnPrice {
    return this.choice ? choicePrice(this.choice) : linePrice(this.line, this.order);
  }
}
