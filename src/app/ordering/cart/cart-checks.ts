import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import type { Obstacle } from '../../engine/cart/base-cart.service';
import { CartService } from '../../engine/cart/cart.service';
import { StallClosures } from '../../engine/flow/stall-closures';
import { InventoryService } from '../../engine/menu/inventory.service';
import { OpenPosts } from '../../engine/order/open-posts';
import { OrderManager } from '../../engine/order/order-manager';
import { OrderLimits } from '../../engine/store-entry/order-limits';
import type { Item } from '../../model/items/item';
import { OrderItem } from '../../model/items/order-item';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';

/** The amounts and the stock that a cart has to keep to. */
export class CartChecks {
  private readonly orderManager = inject(OrderManager);
  private readonly openPosts = inject(OpenPosts);
  private readonly cartService = inject(CartService);
  private readonly inventoryService = inject(InventoryService);
  private readonly limits = inject(OrderLimits);
  private readonly settingManager = inject(SettingManager);
  private readonly context = inject(AppContext);
  private readonly translate = inject(TranslateService);
  private readonly closures = new StallClosures();
  private readonly localeString = new LocaleStringPipe();

  /** 0 where the mode has none. */
  getOrderMin(): number {
    return this.limits.getMinOrderAmount() ?? 0;
  }

  getOrderMinDisplay(): number {
    return this.orderManager.order?.total ?? 0;
  }

  minimumOrderFullfilled(): boolean {
    return this.getOrderMinDisplay() >= this.getOrderMin();
  }

  /** How much of the minimum is reached. */
  getPercentage(): number {
    return Math.min(Math.floor((100 * this.getOrderMinDisplay()) / this.getOrderMin()), 100);
  }

  /** What keeps the order from the checkout, in words for the guest. */
  findObstacle(): string | null {
    const closure = this.closures.findForWholeCart();
    if (closure) return closure;
    if (!this.minimumOrderFullfilled()) {
      const price = `${this.context.currencySign}${this.getOrderMin()}`;
      return this.text('byod.components.cart.min-order-update', { price });
    }
    const { order } = this.orderManager;
    for (const line of order?.orderitems ?? []) {
      const [item] = line.items;
      const obstacle = this.isAsked(line)
        ? this.cartService.findObstacle({ item, units: 0, points: line.points })
        : null;
      if (obstacle && !(obstacle.reason === 'stock' && this.openPosts.holds(order!)))
        return this.tell(obstacle, item);
      if (this.isAsked(line) && this.isTooFew(item)) {
        const least = this.text('byod.services.modifier-service.chooseUp', { min: item.min });
        return `${this.localeString.transform(item, this.context.userLang)} – ${least}`;
      }
    }
    return this.limits.tellExcess();
  }

  /** Accessories can only be taken off at the checkout, which looks at the stock again; a discount sets how many there are of its own. */
  private isAsked(line: OrderItem): boolean {
    return (
      !OrderItem.isAccessoryOrderItem(line) &&
      !OrderItem.isOrderItemHasCategoryType(line, 'unlock') &&
      !line.discountId
    );
  }

  /** The rest of a dish that stood on several lines. */
  private isTooFew(item: Item): boolean {
    const counts = this.settingManager.get('checkItemMin', false);
    return counts && this.orderManager.getQuantity(item) < (item.min ?? 0);
  }

  private tell({ reason }: Obstacle, item: Item): string {
    const { orderManager } = this;
    const name = this.localeString.transform(item, this.context.userLang);
    const stock = Math.max(0, orderManager.getInv(item));
    const amount = orderManager.store?.menu?.maxItems;
    switch (reason) {
      case 'stock':
        // Others may have given it back: the next tap finds the stock of now.
        if (orderManager.store) this.inventoryService.renew(orderManager.store).subscribe();
        return this.text('byod.components.cart.current-stock', { item: name, stock });
      case 'dish':
        return this.text('byod.pages.base-page.item-max-message', {});
      case 'points':
        return this.text('error-codes.points-not-enough.message', {});
      case 'order':
        return this.text('byod.components.cart.max-order-amount-reached', { amount });
    }
  }

  private text(key: string, values: object): string {
    return this.translate.instant(key, values) as string;
  }
}
