import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppContext } from '../../core/context/app-context';
import { OrderManager } from '../../engine/order/order-manager';
import { OrderContextManager } from '../../engine/store-entry/order-context-manager';
import { OrderItem } from '../../model/items/order-item';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { PriceDisplayPipe } from '../../ui/formatters/price-display.pipe';

/** The amounts and the stock that a cart has to keep to. */
export class CartChecks {
  private readonly orderManager = inject(OrderManager);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly context = inject(AppContext);
  private readonly translate = inject(TranslateService);
  private readonly priceDisplay = new PriceDisplayPipe();
  private readonly localeString = new LocaleStringPipe();

  /** 0 where the mode has none. */
  getOrderMin(): number {
    return this.orderContextManager.getMinOrderAmount() ?? 0;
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
    if (!this.minimumOrderFullfilled()) {
      const price = `${this.context.currencySign}${this.getOrderMin()}`;
      return this.text('byod.components.cart.min-order-update', { price });
    }
    // Accessories can only be taken off at the checkout, which looks at the stock again.
    const short = this.orderManager.order?.orderitems.find(
      (line) =>
        !OrderItem.isAccessoryOrderItem(line) &&
        !this.orderManager.checkInventory(line.items[0], line.quantity),
    )?.items[0];
    if (short) {
      const item = this.localeString.transform(short, this.context.userLang);
      return this.text('byod.components.cart.current-stock', {
        item,
        stock: this.orderManager.getInv(short),
      });
    }
    const { valid, maxAmountAllowed } = this.orderContextManager.isMaxOrderAmountAllowedBreached();
    if (valid) return null;
    const amount = this.priceDisplay.transform(maxAmountAllowed, true, this.context);
    return this.text('byod.components.cart.max-order-amount-reached', { amount });
  }

  private text(key: string, values: object): string {
    return this.translate.instant(key, values) as string;
  }
}
