import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Store } from '../../../model/store/store';
import type { Article } from './store-info.component';

/** Introduces a restaurant above its menu, and switches between the menu and more about the restaurant. */
@Component({
  selector: 'app-order-store-info',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class OrderStoreInfoComponent extends BaseOrderComponent {
  readonly store = input<Store | null>();
  readonly restaurantInfo = input<Article[] | null>();
  /** True for the restaurant's information, false for the menu. */
  readonly mode = output<boolean>();
}
