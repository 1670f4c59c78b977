import { Directive, inject, signal } from '@angular/core';
import { CartService } from '../../engine/cart/cart.service';
import { BaseOrderComponent } from '../../engine/flow/base-order-component';
import type { OrderItem } from '../../model/items/order-item';
import { isPackageLine } from '../../model/order/charges';
import type { Order } from '../../model/order/order';
import { afterDrawing } from '../../ui/behaviours/after-drawing';
import { type LineActions, courtSections } from './line-actions';

/** Base of the lists in which a guest changes the current order. Settings are read as they are: a list can outlive its store. */
@Directive()
export abstract class BaseLineList extends BaseOrderComponent {
  override readonly cartService = inject(CartService);

  protected abstract readonly actions: LineActions;
  /** Only rows that come later move in; the first ones stand at once. */
  protected readonly arrival = signal('');
  /** A long list opens with the lines that a screen holds. */
  protected readonly drawnLines = signal(10);

  constructor() {
    super();
    afterDrawing(this.injector, () => {
      this.drawnLines.set(Infinity);
      afterDrawing(this.injector, () => this.arrival.set('line-in'));
    });
  }

  protected get hidePrice(): boolean {
    return this.cartService.isHidePrice();
  }

  protected get sections(): Order[] {
    return courtSections(this.orderManager.order);
  }

  /** They come with the dishes: nobody has chosen them, or can change them. */
  protected packages({ orderitems }: Order): OrderItem[] {
    return orderitems.filter((line) => isPackageLine(line) && line.quantity > 0);
  }

  protected haveItem(): boolean {
    return !this.orderManager.isEmpty();
  }

  protected isComboOi(line: OrderItem): boolean {
    return this.cartService.isComboOi(line);
  }

  /** A set that is copied, not counted up. */
  protected isCopied(line: OrderItem): boolean {
    return this.isComboOi(line) && !this.cartService.isGroupCombo();
  }
}
