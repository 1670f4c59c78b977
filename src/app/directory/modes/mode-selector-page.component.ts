import { ChangeDetectionStrategy, Component, type OnInit, inject, signal } from '@angular/core';
import { ROOM_SIGN_IN } from '../../core/config/room-first';
import { DELIVERY, DINE_IN } from '../../core/context/directory-context';
import { STORE_MODES, nothingOffered } from '../../core/context/offered-modes';
import { HotelService } from '../../engine/choices/hotel.service';
import { OrderManager } from '../../engine/order/order-manager';
import { servesMode } from '../../model/store/period-rules';
import { Store } from '../../model/store/store';
import { screenParts } from '../../ui/widgets/screen-parts';
import { DeliveryComponent } from '../address/delivery.component';
import { orderPagePath } from '../hand-over';
import { BaseModePage } from './base-mode-page';
import { modeIcon } from './mode-lists';

/** How to order at one known store. */
@Component({
  selector: 'app-mode-selector-page',
  imports: [DeliveryComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // A popup takes the size of its page.
  host: { class: 'ui-page min-w-[min(100vw,420px)] bg-surface' },
  templateUrl: './mode-selector-page.component.html',
})
export default class ModeSelectorPageComponent extends BaseModePage implements OnInit {
  modes: string[] = [];
  showDeliveryTab = false;
  readonly panelOpenState = signal(false);
  readonly allowClose = this.navParams.get('close') !== 'false';

  protected readonly modeIcon = modeIcon;
  protected nothingOffered = '';

  private readonly orderManager = inject(OrderManager);
  private readonly hotelService = inject(HotelService);
  private readonly storeId: string = this.route.snapshot.params['storeId'];
  /** Unknown until the addresses have come. */
  private totalSavedAddress?: number;

  override ngOnInit(): void {
    super.ngOnInit();
    const { directoryContext, context } = this;
    directoryContext.changeLocationMode = this.navParams.get('action') === 'changeLoc';
    if (directoryContext.changeLocationMode) directoryContext.cloneStateToTemp();
    this.holdPendingActions();

    const { store } = this.orderContext;
    const offering = context.court
      ? context.court.stores?.find(({ id }) => String(id) === this.storeId)
      : (store ?? context.store);
    const modes = offering?.modes ?? [];
    const now = this.timeService.convertNowDateToStoreTimeZone(store?.timezone);
    const period = store ? Store.checkTimeWithinPeriods(store, now)[0] : undefined;
    this.modes = modes.filter((mode) => STORE_MODES.includes(mode) && servesMode(period ?? {}, mode));
    this.nothingOffered = nothingOffered(modes);
    this.showDeliveryTab = context.court ? modes.includes(DELIVERY) : this.storeDelivers(modes);
  }

  async modeClicked(mode: string): Promise<void> {
    this.analyticsService.trackSelectMode(mode);
    this.choose(mode);
    // Before a kiosk the mode is yet to be picked, also for dishes that a reload has brought back.
    const changesMode = mode !== this.directoryContext.state?.mode && this.orderContext.mode !== 'prekiosk';
    const costsCart = changesMode && (this.orderManager.getOrder()?.total ?? 0) > 0;
    if (!costsCart || (await this.directoryService.askToClearCart())) this.goToOrderPage(mode);
  }

  setDelivery(): void {
    this.choose(DELIVERY);
    this.panelOpenState.set(this.totalSavedAddress !== 0);
    if (this.totalSavedAddress === 0) this.directoryService.navigateToAddAddressPage();
  }

  updateTotalSavedAddress(count: number): void {
    const wasWaiting = this.totalSavedAddress === undefined && this.panelOpenState();
    this.totalSavedAddress = count;
    if (wasWaiting) this.setDelivery();
    else if (count > 0 && this.orderContext.mode === DELIVERY)
      setTimeout(() => this.panelOpenState.set(true));
  }

  private choose(mode: string): void {
    this.directoryContextManager.setSelectedMode(mode);
    this.directoryContextManager.setSelectedStoreId(this.context.store);
  }

  private goToOrderPage(mode: string): void {
    const { hotelService, routingService, directoryContext } = this;
    directoryContext.tempState.storeId = this.storeId;
    if (!directoryContext.changeLocationMode) this.directoryContextManager.setSchedule(true);
    if (!hotelService.authRoomDining(mode) || hotelService.getRoomDiningAuthAtPlace() === 'checkout')
      return void this.directoryService.confirmAndNavigateToStartOrder(true);

    const room = hotelService.getHotelRoomData(this.storeId);
    if (room?.id)
      routingService.navigate(orderPagePath(this.storeId, DINE_IN), {
        queryParams: { spot: room.room, back: true },
      });
    else
      routingService.navigateModal(ROOM_SIGN_IN, {
        noReplaceUrl: true,
        storeId: this.storeId,
      });
  }
}
