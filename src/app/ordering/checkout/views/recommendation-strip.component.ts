import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { PriceDisplayPipe } from '../../../ui/formatters/price-display.pipe';
import { ImgComponent } from '../../../ui/widgets/img.component';
import { ItemSpecialPriceComponent } from '../../menu/item-card/item-special-price.component';
import { Recommendations } from '../edits/recommendations';

/** What the store suggests to a guest who is still waiting for a table. */
@Component({
  selector: 'app-recommendation-strip',
  imports: [ImgComponent, ItemSpecialPriceComponent, LocaleStringPipe, PriceDisplayPipe, TranslatePipe],
  host: { class: 'block' },
  template: `
    @if (offer.hasRecommendation) {
      <h2 class="ui-heading">{{ 'byod.components.cart.suggest' | translate }}</h2>
      <div class="-mx-edge flex gap-2 overflow-x-auto px-edge py-1 mobile:no-scrollbar">
        @for (item of offer.upSellItems; track item.id) {
          <button
            type="button"
            class="ui-card flex w-36 flex-none flex-col overflow-clip p-0 text-left"
            (click)="offer.itemClicked(offer.upSellItemCategory!, offer.upSellItemGroup!, item, true)"
          >
            <app-img class="w-full bg-sunken" [content]="item" [pw]="300" />
            <span class="line-clamp-2 px-3 pt-2 font-medium">{{ item | i18n: context.userLang }}</span>
            <span class="mt-auto px-3 pt-1 pb-3">
              @if (item.showSpecialPrice) {
                <app-item-special-price smallMode [item]="item" />
              } @else {
                <span class="text-base font-semibold">{{ item.price | priceDisplay: true : context }}</span>
              }
            </span>
          </button>
        }
      </div>
    }
  `,
})
export class RecommendationStripComponent {
  protected readonly context = inject(AppContext);
  protected readonly offer = inject(Recommendations);
}
