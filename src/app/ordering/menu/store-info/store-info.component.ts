import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Store } from '../../../model/store/store';

/** A text that a brand has published, in markup. */
export interface Article {
  title?: string;
  body?: string;
}

/** What the brand says about a restaurant. */
@Component({
  selector: 'app-store-info',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class StoreInfoComponent extends BaseOrderComponent {
  /** Without effect. */
  readonly store = input<Store | null>();
  readonly restaurantInfo = input<Article[] | null>();
}
