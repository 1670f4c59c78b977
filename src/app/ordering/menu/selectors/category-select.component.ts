import { Component, inject, Injector, output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Category } from '../../../model/items/category';

/** The tabs over the menu: one for each category, or a row of category groups above the categories of one group. */
@Component({
  selector: 'app-category-select',
  template: '',
})
export class CategorySelectComponent extends BaseOrderComponent {
  readonly changed = output<Category>();

  selectedIndex = 0;
  cgroupSelectedIndex = 0;
  cgroupCatSelectedIndex = 0;

  constructor() {
    super(inject(Injector));
  }

  centerToIndex(index: number): void {
    this.selectedIndex = index;
  }

  initCatGroupSelectedIndex(groupIndex: number, categoryIndex: number): void {
    this.cgroupSelectedIndex = groupIndex;
    this.cgroupCatSelectedIndex = categoryIndex;
  }

  catGroupTabsCenterToIndex(): void {
    return;
  }
}
