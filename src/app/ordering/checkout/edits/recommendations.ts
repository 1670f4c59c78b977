import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { ItemSelection } from '../../../engine/flow/item-selection-flow';
import type { Item } from '../../../model/items/item';
import { type Suggestions, UpsellItems } from '../../cart/upsell-items';

/** What the store suggests beside the order, also what the cart has already. */
@Injectable()
export class Recommendations {
  suggestions: Suggestions | null = null;
  readonly selected = new Subject<ItemSelection>();

  private readonly upsellItems = new UpsellItems();

  setupSelling(): void {
    this.suggestions = this.upsellItems.find(() => true);
  }

  itemClicked({ category, itemGroup }: Suggestions, item: Item): void {
    this.selected.next({ category, itemgroup: itemGroup, item, isRecommend: true });
  }
}
