import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  inject,
  Injector,
  input,
  output,
} from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Category } from '../../../model/items/category';
import type { Item } from '../../../model/items/item';

/** A menu item that can be tapped. It only reports taps; its host changes the order. */
@Component({
  selector: 'app-item-card',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class ItemCardComponent extends BaseOrderComponent {
  readonly item = input<Item>();
  readonly category = input<Category>();
  readonly selected = input(false, { transform: booleanAttribute });
  readonly soldout = input(false, { transform: booleanAttribute });
  readonly making = input(false, { transform: booleanAttribute });
  readonly quantity = input(0);
  /** "list", "grid" or "grid3". */
  readonly layout = input('list');
  readonly isFavorite = input(false, { transform: booleanAttribute });

  readonly itemClicked = output();
  readonly removeClicked = output();
  readonly favoriteItemClicked = output();

  constructor() {
    super(inject(Injector));
  }
}
