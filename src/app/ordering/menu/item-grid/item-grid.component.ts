import { Component, inject, Injector, input, output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { ItemSelection } from '../../../engine/flow/item-selection-flow';
import type { Category } from '../../../model/items/category';
import type { Item } from '../../../model/items/item';

/** A locked item or category was tapped. */
export interface LockedTap {
  cat: Category;
  item: Item;
}

/** The menu of the store: a section for each category with the cards of its items. */
@Component({
  selector: 'app-item-grid',
  template: '',
})
export class ItemGridComponent extends BaseOrderComponent {
  /** "MULTI_CAT", "SINGLE_CAT" or "MULTI_CAT_FLAT". */
  readonly displayType = input('MULTI_CAT');

  readonly selected = output<ItemSelection>();
  readonly viewWarning = output<LockedTap>();
  /** Index of the section that is now at the top. */
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly scroll = output<number>();

  constructor() {
    super(inject(Injector));
  }

  /** The offset in pixels counts only where the window scrolls. */
  scrollToIndex(_index: number, _behavior: ScrollBehavior = 'smooth', _offset = 0): void {
    return;
  }

  /** Measures the view again, for example after the page was hidden. */
  redraw(): void {
    return;
  }
}
