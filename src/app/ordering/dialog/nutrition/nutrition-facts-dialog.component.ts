import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import type { Item } from '../../../model/items/item';
import { BasePage } from '../../../ui/bases/base-page';
import { screenParts } from '../../../ui/widgets/screen-parts';

type View = 'nutrients' | 'allergy';

/** The nutrients and allergens of the item that is its input. */
@Component({
  selector: 'app-nutrition-facts-dialog',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  templateUrl: './nutrition-facts-dialog.component.html',
})
export class NutritionFactsDialogComponent extends BasePage {
  private readonly badges = inject(OrderContext).menu?.badges ?? [];

  protected readonly selectedItem: Partial<Item> = this.navParams.input ?? {};
  protected readonly nutrients = this.selectedItem.nutrients ?? [];
  protected readonly allergies = (this.selectedItem.allergy ?? []).flatMap(
    (tag) => this.badges.find((badge) => badge.type === 'allergy' && badge.tag === tag) ?? [],
  );
  protected readonly isShowNutrients =
    this.nutrients.length > 0 && this.nutrients.every((nutrient) => Object.keys(nutrient ?? {}).length);
  protected readonly isShowAllergens = !!this.selectedItem.allergy?.length;
  protected readonly view = signal<View>(
    this.isShowAllergens && !this.isShowNutrients ? 'allergy' : 'nutrients',
  );

  protected switchView(view: View): void {
    this.view.set(view);
  }
}
