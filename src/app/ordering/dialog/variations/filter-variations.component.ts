import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import type { ItemGroup } from '../../../model/items/item';
import { dishParts } from '../widgets/dish-parts';
import { BaseVariationDialog } from './base-variation-dialog';
import { findQuestions, findVariation } from './variation-filters';

/** Finds a variation by questions, such as "Hot or iced?" and "Which size?". */
@Component({
  selector: 'app-filter-variations',
  imports: [dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './filter-variations.component.html',
})
export class FilterVariationsComponent extends BaseVariationDialog {
  protected readonly validFilters = findQuestions(
    this.navParams.get('mainItemGroup') as ItemGroup,
    this.variationsItems,
  );
  /** Name and picture of the answers that have a badge. */
  protected readonly tags = new Map(
    (this.orderContext.menu?.badges ?? [])
      .filter(({ type }) => type === 'variation-filter')
      .map((badge) => [badge.tag, badge]),
  );
  protected readonly logoUrl = this.cartService.getItemUrl();

  protected readonly selectedFilters = signal<Record<string, string | undefined>>({});
  protected readonly answers = computed(() =>
    this.validFilters.flatMap(({ key }) => this.selectedFilters()[key] ?? []),
  );
  protected readonly selectedItemHasNull = computed(() => this.answers().length < this.validFilters.length);
  protected readonly selectedItem = computed(() =>
    this.selectedItemHasNull() ? null : findVariation(this.variationsItems, this.answers()),
  );

  onSelectFilter(key: string, tag: string): void {
    this.selectedFilters.update((chosen) => ({ ...chosen, [key]: tag }));
  }

  protected canConfirm(): boolean {
    const item = this.selectedItem();
    return !!item && this.canChoose(item);
  }

  confirmClicked(): void {
    const item = this.selectedItem();
    if (item) this.choose(item);
  }
}
