import { Directive, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { ItemOffer, type Shortage } from '../../../engine/cart/item-offer';
import type { Category } from '../../../model/items/category';
import { Item } from '../../../model/items/item';
import { BasePage } from '../../../ui/bases/base-page';
import { TapPause } from '../tap-pause';

/** Base of the dialogs that ask which variation is wanted. They answer `{ item }`; their opener makes the line and closes them. */
@Directive({ host: { class: 'ui-page bg-surface' } })
export abstract class BaseVariationDialog extends BasePage {
  readonly category = this.navParams.get('category') as Category;
  /** Cheapest first. */
  readonly variationsItems = (this.navParams.get('variationsItems') ?? []) as Item[];
  /** Another modal lies below. */
  readonly showBack = this.routingService.auxDepth > 1;

  protected readonly orderContext = inject(OrderContext);
  protected readonly cartService = inject(ItemOffer);
  /** The opener may leave the dialog open, so it has to answer more than once. */
  private readonly pause = new TapPause();

  isCombo(item: Item): boolean {
    return Item.isSet(this.category, item);
  }

  protected shortageOf(item: Item): Shortage | null {
    return this.cartService.findShortage(item, this.category);
  }

  /** Guests who only browse can still look into a set. */
  protected canChoose(item: Item): boolean {
    return !this.shortageOf(item) && (!this.orderContext.viewMode || this.isCombo(item));
  }

  protected choose(item: Item): void {
    if (this.canChoose(item)) this.pause.run(() => this.dialogService.submitAuxDialog({ item }));
  }
}
