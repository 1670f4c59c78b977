import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { Data } from '../../../model/data';
import type { Item } from '../../../model/items/item';
import type { Badge } from '../../../model/store/store-records';
import { BaseView } from '../../../ui/bases/base-view';
import { PointDisplayPipe } from '../../../ui/formatters/point-display.pipe';
import { ItemSpecialPriceComponent } from '../../menu/item-card/item-special-price.component';
import { ItemTagPipe } from '../../menu/item-card/item-tag.pipe';
import { dishParts } from './dish-parts';
import { ItemPictureComponent } from './item-picture.component';

/** Picture, name, price, tags and description of the item that a dialog is about. Its content stands above the description. */
@Component({
  selector: 'app-item-header',
  imports: [ItemPictureComponent, ItemSpecialPriceComponent, ItemTagPipe, PointDisplayPipe, dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-col gap-3' },
  templateUrl: './item-header.component.html',
})
export class ItemHeaderComponent extends BaseView {
  readonly item = input.required<Item>();
  /** A set has its tags below the nutrition link, and no grade of its own. */
  readonly kind = input<'single' | 'set'>('single');
  readonly itemUrl = input('');
  readonly costsPoints = input(false);
  /** The scale of all grades, for a set whose choices have some. */
  readonly showNutriGrade = input(false);
  readonly canEnlarge = input(true);
  readonly enlarge = output();
  readonly nutrition = output();

  protected readonly showsTagImages = this.settingManager.get('isItemTagImage', false);
  protected readonly isShowNutrition = computed(
    () => !!(this.item().nutrients?.length || this.item().allergy?.length),
  );
  private readonly orderContext = inject(OrderContext);

  protected getTagBackGroundColor(tag: string): string {
    return this.badgeOf(tag)?.bgColor || '#000';
  }

  protected getTagImage(tag: string): string | null {
    return Data.getImage(this.badgeOf(tag), 'default', 400, true);
  }

  private badgeOf(tag: string): Badge | undefined {
    return this.orderContext.menu?.badges?.find((badge) => badge.tag === tag);
  }
}
