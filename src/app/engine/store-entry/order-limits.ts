import { Injectable, inject } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { DirectoryContext, TAKEAWAY } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import {
  checkMaxOrderAmount,
  getOrderAmountLimit,
  MaxOrderAmountCheck,
} from '../../model/order/order-limits';
import { PriceDisplayPipe } from '../../ui/formatters/price-display.pipe';
import { OrderManager } from '../order/order-manager';

/** Minimum and maximum amounts of the current order, and whether the guest may go to checkout. */
@Injectable({ providedIn: 'root' })
export class OrderLimits {
  private readonly orderContext = inject(OrderContext);
  private readonly orderManager = inject(OrderManager);
  private readonly settingManager = inject(SettingManager);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly context = inject(AppContext);
  private readonly dialogService = inject(DialogService);
  private readonly priceDisplay = new PriceDisplayPipe();

  /** Catering orders are limited as what they are distributed by. */
  getOrderMode(): string | null | undefined {
    const mode = this.orderContext.mode;
    return mode === 'catering' ? (this.directoryContext.state?.distributeMethod ?? TAKEAWAY) : mode;
  }

  getMinOrderAmount(): number | null {
    return getOrderAmountLimit('min', this.getOrderMode(), this.orderContext.menu?.settings);
  }

  getMaxOrderAmount(): number | null {
    return getOrderAmountLimit('max', this.getOrderMode(), this.orderContext.menu?.settings);
  }

  isMaxOrderAmountAllowedBreached(): MaxOrderAmountCheck {
    return checkMaxOrderAmount(this.orderManager.order?.total ?? 0, this.getMaxOrderAmount());
  }

  /** What the guest reads then; null when the order keeps to it. */
  tellExcess(): string | null {
    const { valid, maxAmountAllowed } = this.isMaxOrderAmountAllowedBreached();
    if (valid) return null;
    const amount = this.priceDisplay.transform(maxAmountAllowed, true, this.context);
    return this.dialogService.text('byod.components.cart.max-order-amount-reached', { amount });
  }

  /** The cart page compares the minimum itself, so that it can say how much is missing. */
  disableCheckout(): boolean {
    if (this.settingManager.get('allowEmptyOrderToCart', false) || this.orderManager.hasOfferAlone()) {
      return false;
    }
    const total = this.orderManager.order?.total ?? 0;
    const isUnpaid = total <= 0 && !this.orderManager.isAllowCheckoutZeroTotal(total);
    if (this.getMinOrderAmount() === null) {
      return this.orderManager.isEmpty() || (!this.isPaylater() && isUnpaid);
    }
    return isUnpaid;
  }

  isPaylater(): boolean {
    return (
      ['byod', 'prekiosk', 'preorder'].includes(this.orderManager.mode ?? '') ||
      this.orderContext.isPreKiosk()
    );
  }
}
