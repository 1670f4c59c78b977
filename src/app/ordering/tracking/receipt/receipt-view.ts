import { Directive, Input, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { zoneHours } from '../../../model/time-texts';
import { BaseView } from '../../../ui/bases/base-view';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { SubStoreNamePipe } from '../../../ui/formatters/sub-store-name.pipe';

const courtNames = new SubStoreNamePipe();

interface MenuFlags {
  hideOrderHistPrice?: boolean;
  hideTotal?: boolean;
  chargeDesc?: string;
}

/** Base of what shows a placed order or a piece of it. None of these is OnPush: live updates change the same record. */
@Directive()
export abstract class ReceiptView extends BaseView {
  @Input({ required: true }) order!: PlacedOrder;

  readonly orderContext = inject(OrderContext);
  protected readonly names = new LocaleStringPipe();

  /** Nothing is set where no menu has been loaded. */
  get menuFlags(): MenuFlags {
    return (this.orderContext.menu?.settings ?? {}) as MenuFlags;
  }

  get showsPrices(): boolean {
    return !this.menuFlags.hideOrderHistPrice;
  }

  /** The guest has to find the stall, also when the court has no name for it in their language. */
  stallName(storeId: number | string | undefined): string {
    const lang = this.context.userLang;
    const own = this.order.subs?.find((sub) => `${sub.storeId}` === `${storeId}`)?.store;
    return (
      courtNames.transform(storeId, lang) || this.names.transform(own, lang) || courtNames.transform(storeId)
    );
  }

  /** A time that reads on this device what the clock of the order's store showed; the open menu may be another's. */
  changeStoreTimezone(time: number | undefined): number | undefined {
    const { create, store, timezone } = this.order;
    const zone = timezone || store?.timezone || this.context.store?.timezone;
    // The zone may be that of the day of the order. A device that showed the same hours then has changed its clock with the store.
    if (create && new Date(create).getTimezoneOffset() === -60 * zoneHours(zone)) return time;
    return time && this.timeService.changeStoreLocalTimeZone(zone, time, true);
  }
}
