import { Component } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { ReceiptView } from './receipt-view';

/** What the order's promotions added to it. */
@Component({
  selector: 'app-gift-lines',
  imports: [screenParts],
  host: { class: 'div-rewards-item mt-3 block border-t border-line pt-3' },
  template: `
    <p class="text-rewards pb-1 font-semibold">{{ 'byod.components.order-card.gifts' | translate }}</p>
    @for (gift of order.gifts; track $index) {
      @let times = gift.quantity ?? 1;
      <ul class="item-box" [class]="$first ? 'main-item' : 'sub-item'">
        @for (item of gift.items; track $index) {
          <li class="label qty-n-item flex gap-3 py-1">
            <span class="rewards-item-name min-w-0 flex-1">{{ item | i18n: context.userLang }}</span>
            @if ($first && showsPrices && gift.total) {
              <span class="item-info-box rewards-price whitespace-nowrap"
                >({{ gift.total * times | priceDisplay: true : context }})</span
              >
            }
            @if (item.quantity && item.quantity > 0) {
              <span class="div-rewards-qty itemQty-text qty-col text-ink-soft"
                >x{{ item.quantity * times }}</span
              >
            }
          </li>
        }
      </ul>
    }
  `,
})
export class GiftLinesComponent extends ReceiptView {}
