import { Component, inject, input, output } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import type { Item } from '../../model/items/item';
import { screenParts } from '../../ui/widgets/screen-parts';
import { ItemSpecialPriceComponent } from '../menu/item-card/item-special-price.component';

/** Suggested items, side by side. */
@Component({
  selector: 'app-upsell-strip',
  imports: [ItemSpecialPriceComponent, screenParts],
  host: { class: 'flex flex-none gap-2 overflow-x-auto px-2 pt-0.5 pb-2 mobile:no-scrollbar' },
  template: `
    @for (item of items(); track item) {
      <button
        type="button"
        class="ui-card flex w-32 mobile:w-36 flex-none touch-manipulation flex-col overflow-clip p-0 text-start"
        (throttleClick)="picked.emit(item)"
      >
        <app-img class="w-full bg-sunken" constrain="contain" [content]="item" [pw]="300" />
        <span class="line-clamp-2 px-2 pt-2 font-medium">{{ item | i18n: context.userLang }}</span>
        <span class="mt-auto flex w-full items-center justify-between gap-1 p-2">
          @if (item.showSpecialPrice) {
            <app-item-special-price smallMode [item]="item" />
          } @else {
            <span class="font-semibold"
              >{{ priceSign() }}{{ item.price | priceDisplay: true : context }}</span
            >
          }
          @if (canAdd()) {
            <span class="center size-8 flex-none rounded-full brand-fill">
              <app-icon source="mat" name="add" size="20" />
            </span>
          }
        </span>
      </button>
    }
  `,
})
export class UpsellStripComponent {
  readonly items = input.required<readonly Item[]>();
  /** Draws a plus on each tile. */
  readonly canAdd = input(true);
  readonly priceSign = input('');
  readonly picked = output<Item>();

  protected readonly context = inject(AppContext);
}
