import { Component, input, output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Category } from '../../../model/items/category';
import type { Item } from '../../../model/items/item';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { findBadge } from '../../menu/item-card/card-facts';

/** An unlocked item. What its host puts inside, such as a stepper, stands beside the price. */
@Component({
  selector: 'app-unlock-item-cell',
  imports: [screenParts],
  host: {
    class: 'ui-card relative flex gap-3 p-3 ring-primary',
    '[class.selected]': 'selected()',
    '[class.ring-2]': 'selected()',
  },
  template: `
    @let dish = item();
    @let lang = context.userLang;
    @let shortage = cartService.findShortageOfAll(dish, category());
    <div class="flex min-w-0 flex-1 flex-col gap-1" [class.ui-dim]="shortage">
      <!-- This button reaches over the whole cell. -->
      <button
        type="button"
        class="text-start font-semibold wrap-anywhere after:absolute after:inset-0 after:z-1"
        [disabled]="disabled()"
        [attr.aria-pressed]="selected()"
        (click)="tapped.emit()"
      >
        {{ dish | i18n: lang : (dish.title ? 'title' : 'name') }}
      </button>
      @if (dish.tags?.length) {
        <div class="flex flex-wrap gap-1">
          @for (tag of dish.tags; track $index) {
            <span class="ui-tag text-white" [style.background-color]="getTagBackGroundColor(tag)">{{
              tag
            }}</span>
          }
        </div>
      }
      <p class="ui-note">{{ dish | i18n: lang : 'desc' }}</p>
      <div class="mt-auto flex min-h-8 items-center justify-between gap-2 font-semibold">
        {{ dish.price | priceDisplay: true : context }}
        <ng-content />
      </div>
    </div>
    @if (hasImage(dish)) {
      <div class="w-22 flex-none" [class.ui-dim]="shortage">
        <app-img class="rounded-md" background="var(--sunken)" [content]="dish" [pw]="200" [locale]="lang" />
      </div>
    }
    @if (shortage) {
      <div class="center pointer-events-none absolute inset-0">
        <span class="ui-tag ui-tag-dark">{{ 'byod.components.mg-item-list.' + shortage | translate }}</span>
      </div>
    }
  `,
})
export class UnlockItemCellComponent extends BaseOrderComponent {
  readonly item = input.required<Item>();
  readonly category = input.required<Category>();
  readonly selected = input(false);
  readonly disabled = input(false);
  readonly tapped = output();

  protected getTagBackGroundColor(tag: string): string {
    return findBadge(this.orderContext.menu?.badges, tag)?.bgColor || '#000';
  }
}
