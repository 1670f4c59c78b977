import { Component, EventEmitter, Output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { ItemSelection } from '../../../engine/flow/item-selection-flow';

/** A row of items for the taste of the guest. */
@Component({ selector: 'app-recommendation-grid-section', template: '' })
export class RecommendationGridSectionComponent extends BaseOrderComponent {
  @Output() readonly selected = new EventEmitter<Pick<ItemSelection, 'category' | 'itemgroup' | 'item'>>();
  /** Whether there is an item to show. */
  @Output() readonly recommendStatus = new EventEmitter<boolean>();
}
