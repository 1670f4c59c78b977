import { inject } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { OrderContext } from '../../../core/context/order-context';
import { DirectoryService } from '../../../directory/directory.service';
import { DynamicWaitingTimeService } from '../../../directory/dynamic-waiting-time.service';
import { CartService } from '../../../engine/cart/cart.service';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import { Data } from '../../../model/data';
import { Court } from '../../../model/store/court';

/** What the menu of a store in a food court needs to know of the other stores there. */
export class OrderPageCourt {
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly cartService = inject(CartService);
  private readonly directoryService = inject(DirectoryService);
  private readonly waitingTimes = inject(DynamicWaitingTimeService);

  load(mode: string): void {
    const { courtId } = this.context;
    if (!this.context.court || !courtId) return;
    this.directoryService.getCourtMenu().subscribe({
      next: (record) => this.take(Data.toData(Court, record), mode),
      error: (error: unknown) => console.warn('The food court could not be loaded', error),
    });
    void this.waitingTimes.getCourtStore();
  }

  /** Discounts may unlock items of other stores: their menus have to be there. */
  private take(court: Court, mode: string): void {
    this.orderContext.court = court;
    const storeIds = ['unlock', 'unlockItem']
      .flatMap((type) => this.cartService.filterDiscountsByBenefitType(type, court.discounts))
      .flatMap(({ benefits }) => benefits?.[0]?.possibleStoreIds ?? []);
    if (storeIds.length) this.orderContextManager.fetchAndStoreSlimMenu([...new Set(storeIds)], mode);
  }
}
