import { Component, booleanAttribute, input } from '@angular/core';
import type { Item } from '../../../model/items/item';
import { BaseView } from '../../../ui/bases/base-view';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { PriceDisplayPipe } from '../../../ui/formatters/price-display.pipe';

/** The regular price of an item beside its special one. Drawn whenever its host is: the price rules of the hour write into the item. */
@Component({
  selector: 'app-item-special-price',
  imports: [LocaleStringPipe, PriceDisplayPipe],
  template: `
    @let price = item();
    @let priceRule = price.priceRule;
    <div
      class="price-container flex flex-wrap items-center gap-x-1.5"
      [class]="smallMode() ? 'small text-xs' : 'text-sm'"
    >
      <span
        [class]="
          priceRule?.displayPriceType === 'strikethrough'
            ? 'strikethrough-price text-ink-soft line-through'
            : 'font-semibold'
        "
        >{{ price.regularPrice | priceDisplay: true : context : true }}</span
      >
      <!-- Where the room is short the label gives way, never the amount. -->
      <span
        class="special-pill flex max-w-full gap-x-1 rounded-[0.625rem] brand-fill font-semibold"
        [class]="smallMode() ? 'flex-wrap px-[6px]' : 'px-2'"
      >
        <span class="truncate empty:hidden">{{
          priceRule | i18n: context.userLang : 'displayPriceName'
        }}</span>
        <span class="special-amount flex-none"
          >&#32;{{ price.specialPrice | priceDisplay: true : context : true }}</span
        >
      </span>
    </div>
  `,
})
export class ItemSpecialPriceComponent extends BaseView {
  readonly item = input.required<Item>();
  readonly smallMode = input(false, { transform: booleanAttribute });
}
