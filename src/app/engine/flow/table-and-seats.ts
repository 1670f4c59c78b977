import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { HotelService } from '../choices/hotel.service';

/** Asks for the table and the number of guests where the store needs them. */
export class TableAndSeats {
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly settingManager = inject(SettingManager);
  private readonly hotelService = inject(HotelService);
  private readonly dialogService = inject(DialogService);
  private readonly routingService = inject(RoutingService);
  private readonly translate = inject(TranslateService);

  /** What the guest has not told yet, also where it can't be typed. 0 seats is an answer too. */
  findMissing(): 'table' | 'seats' | null {
    const { mode, pos, spot, seats } = this.orderContext;
    if (
      this.hotelService.isInRoomDiningNeedAuth(mode) &&
      this.hotelService.getRoomDiningAuthAtPlace() === 'checkout'
    ) {
      return null;
    }
    const needsTable = mode === 'byod' || (mode === 'dinein' && (!!pos?.requireSpot || this.isTableTyped()));
    if (!needsTable) return null;
    if (!spot) return 'table';
    return this.settingManager.get('menu.inputSeats', false) && (seats ?? null) === null ? 'seats' : null;
  }

  /** True when something is missing; the guest has then been asked, or told why ordering can't go on. */
  isNotConfirmed(): boolean {
    const missing = this.findMissing();
    if (missing === 'seats') this.showInputSeat();
    else if (missing && (this.orderContext.pos?.inputSpot || this.isTableTyped()))
      this.openInputTableDialog();
    else if (missing) {
      const error = this.translate.instant('byod.pages.order-page.spot-invalid');
      this.dialogService.showError({ status: '400', error });
    }
    return !!missing;
  }

  openInputTableDialog(): void {
    const { storeId, mode } = this.orderContext;
    const onAnswer = (answer?: { spot?: string }): void => {
      if (answer?.spot) {
        this.routingService.navigate(
          `/order/store/${encodeURIComponent(`${storeId}`)}/mode/${encodeURIComponent(`${mode}`)}`,
          { queryParams: { spot: answer.spot } },
        );
        this.orderContext.nameTable(answer.spot);
        if (this.findMissing() === 'seats') this.showInputSeat();
      }
    };
    this.dialogService.openAux('order/dialog/input-table-no', { storeId }, {}, onAnswer);
  }

  showInputSeat(): void {
    const { spot, storeId } = this.orderContext;
    const session = this.context.sessionId;
    this.routingService.navigateModal('order/dialog/input-seats', { spot, session, storeId });
  }

  private isTableTyped(): boolean {
    return this.settingManager.get('menu.userTable', false);
  }
}
