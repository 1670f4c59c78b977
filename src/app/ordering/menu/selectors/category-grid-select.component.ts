import { Component, inject, Injector, input, output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Category } from '../../../model/items/category';

/** The categories as cards that cover the menu until one is picked. */
@Component({
  selector: 'app-category-grid-select',
  template: '',
})
export class CategoryGridSelectComponent extends BaseOrderComponent {
  /** Category to choose at once. */
  readonly catId = input<string | number | null>();
  /** Without a category when `catId` names none that is available. */
  readonly changed = output<Category | undefined>();

  constructor() {
    super(inject(Injector));
  }
}
