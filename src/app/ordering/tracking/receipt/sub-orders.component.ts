import { Component, output } from '@angular/core';
import type { PlacedLine, PlacedOrder } from '../../../model/order/placed-order';
import { isExclusive, isInclusive, subOrderTaxes, taxTypeOf } from '../../../model/order/tax-summary';
import { FlattenItemPipe } from '../../../ui/formatters/flatten-item.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { StatusDisplayPipe } from '../../../ui/formatters/status-display.pipe';
import { LineBlockComponent } from './line-block.component';
import { PriceColumnComponent } from './price-column.component';
import { ReceiptView } from './receipt-view';
import { TaxRowComponent } from './tax-row.component';

/** A food-court order store by store, each with its lines and taxes. */
@Component({
  selector: 'app-sub-orders',
  imports: [
    FlattenItemPipe,
    LineBlockComponent,
    PriceColumnComponent,
    StatusDisplayPipe,
    TaxRowComponent,
    screenParts,
  ],
  host: { class: 'block' },
  templateUrl: './sub-orders.component.html',
  styles: `
    @layer components {
      .plus::before {
        content: '+';
      }
    }
  `,
})
export class SubOrdersComponent extends ReceiptView {
  /** The link of a coupon that was bought. */
  readonly share = output<string>();

  protected readonly showItemTitle = this.settingManager.get('showItemTitle', false);
  protected readonly hasHeaders = this.settingManager.get('displayModeAndStoreInByodSummary', true);

  protected taxesOf(sub: PlacedOrder) {
    const taxes = subOrderTaxes(this.order, sub);
    return { type: taxTypeOf(taxes), within: taxes.filter(isInclusive), onTop: taxes.filter(isExclusive) };
  }

  protected shareLinkOf(line: PlacedLine): string | undefined {
    return line.groups?.[0]?.items?.[0]?.coupons?.[0]?.shareLink;
  }
}
