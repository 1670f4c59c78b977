import { ChangeDetectionStrategy, Component, inject, Injector, input, output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Category } from '../../../model/items/category';

/** The categories as a list beside the menu. */
@Component({
  selector: 'app-category-side-select',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class CategorySideSelectComponent extends BaseOrderComponent {
  readonly scrollIndex = input<number | undefined>(0);
  /** Category to choose at once. */
  readonly catId = input<string | number | null>();
  readonly changed = output<Category>();

  constructor() {
    super(inject(Injector));
  }
}
