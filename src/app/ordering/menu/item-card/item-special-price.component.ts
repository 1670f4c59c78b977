import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import type { Item } from '../../../model/items/item';

/** The regular price of an item beside its special one. */
@Component({
  selector: 'app-item-special-price',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class ItemSpecialPriceComponent {
  readonly item = input.required<Item>();
  readonly smallMode = input(false, { transform: booleanAttribute });
}
