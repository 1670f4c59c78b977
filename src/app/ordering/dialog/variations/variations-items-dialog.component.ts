import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import type { Item } from '../../../model/items/item';
import { RedrawService } from '../../../ui/services/redraw';
import { ItemSpecialPriceComponent } from '../../menu/item-card/item-special-price.component';
import { dishParts } from '../widgets/dish-parts';
import { BaseVariationDialog } from './base-variation-dialog';

/** All variations of an item in a list; a tap chooses one. */
@Component({
  selector: 'app-variations-items-dialog',
  imports: [ItemSpecialPriceComponent, dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-sub-bar
      class="border-b border-line"
      [back]="showBack"
      [title]="'byod.dialogs.variations-dialog.select-variation' | translate"
    />
    <ul class="ui-body px-4">
      @for (row of rows(); track row.item.id) {
        @let item = row.item;
        <li>
          <button
            type="button"
            class="ui-row relative touch-manipulation py-3"
            [attr.aria-disabled]="!row.canChoose || null"
            (click)="clickVariationsItem(item)"
          >
            <span class="ui-row-text flex flex-col gap-1" [class.ui-dim]="row.shortage">
              <span class="font-semibold">{{ item | i18n: context.userLang }}</span>
              @if (item.desc) {
                <span class="ui-note">{{ item | i18n: context.userLang : 'desc' }}</span>
              }
              @if (item.showSpecialPrice) {
                <app-item-special-price [item]="item" />
              } @else {
                <span class="text-base font-semibold">{{
                  item.price | priceDisplay: true : context : true
                }}</span>
              }
            </span>
            @if (row.canChoose) {
              <span class="center brand-fill size-8 flex-none rounded-full">
                <app-icon source="mat" size="20" [name]="orderContext.viewMode ? 'chevron_right' : 'add'" />
              </span>
            }
            @if (hasImage(item)) {
              <span class="w-20 flex-none" [class]="row.shortage ? 'ui-dim grayscale' : ''">
                <app-img
                  class="rounded-md"
                  background="var(--sunken)"
                  [content]="item"
                  [locale]="context.userLang"
                />
              </span>
            }
            @if (row.shortage) {
              <span class="ui-tag ui-tag-dark absolute top-1/2 right-10 translate-x-1/2 -translate-y-1/2">
                {{ 'byod.components.mg-item-list.' + row.shortage | translate }}
              </span>
            }
          </button>
        </li>
      }
    </ul>
  `,
})
export class VariationsItemsDialogComponent extends BaseVariationDialog {
  private readonly redrawService = inject(RedrawService);

  protected readonly rows = computed(() => {
    this.redrawService.changes();
    return this.variationsItems.map((item) => ({
      item,
      shortage: this.shortageOf(item),
      canChoose: this.canChoose(item),
    }));
  });

  clickVariationsItem(item: Item): void {
    this.choose(item);
  }
}
