import type { Switch } from '../../../core/config/settings';
import { Component, input, output } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Item } from '../../../model/items/item';
import type { Order } from '../../../model/order/order';
import { OrderPriceDetailsComponent } from '../../../payment/framework/price/order-price-details.component';
import { ResortOrFilterUnlockItemPipe } from '../../../ui/formatters/resort-or-filter-unlock-item.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { CourtHeaderComponent } from '../../cart/court-header.component';
import { EgiftCardComponent, isCustomEgift } from '../../cart/egift-card.component';
import { LineItemsComponent } from '../../cart/line-items.component';
import { LinePictureComponent } from '../../cart/line-picture.component';

interface Gift {
  quantity?: number;
  items?: Item[];
}

/** What the guest is about to order, as the backend has worked it out. */
@Component({
  selector: 'app-cart-checkout',
  imports: [
    CourtHeaderComponent,
    EgiftCardComponent,
    LineItemsComponent,
    LinePictureComponent,
    OrderPriceDetailsComponent,
    ResortOrFilterUnlockItemPipe,
    screenParts,
  ],
  host: { class: 'block', '[class]': "byodMode ? 'pt-2 desktop:pt-13' : ''" },
  templateUrl: './cart-checkout.component.html',
})
export class CartCheckoutComponent extends BaseOrderComponent {
  readonly displayOrder = input<Order | null>();
  readonly selectedConfig = input<{ method?: string } | null>();
  /** False where the sums stand beside the button on a small screen. */
  readonly displayTotal = input(true);
  readonly addCartTips = output<number>();

  /** At a table it has no heading, and on a wide screen begins beside what lies below one. */
  protected readonly byodMode = this.orderContext.mode === 'byod';
  protected readonly isCustomEgift = isCustomEgift(this.context.store, this.orderContext.mode);
  protected readonly itemUrl = this.cartService.getItemUrl();
  protected readonly hidePrice = this.isOn('menu.hidePrice');
  protected readonly cartShowItemImage = this.isOn('cartShowItemImage');
  protected readonly showItemTitle = this.isOn('showItemTitle');

  private readonly mobileShowOrderPriceDetails = this.isOn('mobileShowOrderPriceDetails');

  protected showsPriceDetails(): boolean {
    return this.platformService.isDesktop() || (this.mobileShowOrderPriceDetails && this.displayTotal());
  }

  protected giftsOf(order: Order): Gift[] {
    return (order.gifts as Gift[] | undefined) ?? [];
  }

  private isOn(setting: Switch): boolean {
    return !!this.settingManager.get(setting, false);
  }
}
