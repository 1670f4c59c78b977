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

  isNotConfirmed(): boolean {
    const { mode, pos, spot } = this.orderContext;
    if (
      this.hotelService.isInRoomDiningNeedAuth(mode) &&
      this.hotelService.getRoomDiningAuthAtPlace() === 'checkout'
    ) {
      return false;
    }
    const guestTypesTable = this.settingManager.get('menu.userTable', false);
    const needsTable = mode === 'byod' || (mode === 'dinein' && (!!pos?.requireSpot || guestTypesTable));
    if (!needsTable) {
      return false;
    }
    if (spot) {
      return this.askForMissingSeats();
    }
    if (pos?.inputSpot || guestTypesTable) {
      this.openInputTableDialog();
    } else {
      const error = this.translate.instant('byod.pages.order-page.spot-invalid');
      this.dialogService.showError({ status: '400', error });
    }
    return true;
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
        this.askForMissingSeats();
      }
    };
    this.dialogService.openAux('order/dialog/input-table-no', { storeId }, {}, onAnswer);
  }

  showInputSeat(): void {
    const { spot, storeId } = this.orderContext;
    const session = this.context.sessionId;
    this.routingService.navigateModal('order/dialog/input-seats', { spot, session, storeId });
  }

  /** 0 seats is an answer too. */
  private askForMissingSeats(): boolean {
    const isMissing =
      this.settingManager.get('menu.inputSeats', false) && (this.orderContext.seats ?? null) === null;
    if (isMissing) {
      this.showInputSeat();
    }
    return isMissing;
  }
}
