import { Injector, inject } from '@angular/core';
import { bringsToRoom, isRoomAskedFirst, tableDialog } from '../../core/config/room-first';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { TapSign } from '../../core/routing/tap-sign';
import { type TableNeed, findTableNeed } from './table-need';

/** Asks for the table and the number of guests where the store needs them. */
export class TableAndSeats {
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly settingManager = inject(SettingManager);
  private readonly dialogService = inject(DialogService);
  private readonly routingService = inject(RoutingService);
  private readonly tapSign = inject(TapSign);
  private readonly injector = inject(Injector);

  /** What the guest has still to tell before the next dish. */
  findNeed(): TableNeed {
    const { settingManager } = this;
    const { mode, pos, spot, seats, leftTable } = this.orderContext;
    // There the checkout asks.
    if (bringsToRoom(settingManager, mode) && !isRoomAskedFirst(settingManager, mode)) return 'none';
    return findTableNeed(mode, spot, {
      pos,
      userTable: settingManager.get('menu.userTable', false),
      // 0 seats is an answer too.
      inputSeats: settingManager.get('menu.inputSeats', false) && (seats ?? null) === null,
      roomAtCheckout: false,
      leftTable,
    });
  }

  /** True when something is missing; the guest has then been asked, or told why ordering can't go on. */
  isNotConfirmed(): boolean {
    const need = this.findNeed();
    if (need === 'table') this.openInputTableDialog();
    else if (need === 'seats') this.showInputSeat();
    else if (need === 'stay') void this.askForStay(() => void this.isNotConfirmed());
    else if (need === 'missing') {
      const error = 'byod.pages.order-page.spot-invalid';
      this.dialogService.showError({ status: '400', error });
    }
    return need !== 'none';
  }

  /** Seldom needed. */
  private async askForStay(goOn: () => void): Promise<void> {
    const { StayQuestion } = await this.tapSign.during(import('./stay-question'));
    this.injector.get(StayQuestion).ask(goOn);
  }

  openInputTableDialog(): void {
    const { storeId, mode } = this.orderContext.place;
    const onAnswer = (answer?: { spot?: string }): void => {
      if (answer?.spot) {
        this.routingService.navigate(
          `/order/store/${encodeURIComponent(`${storeId}`)}/mode/${encodeURIComponent(`${mode}`)}`,
          { queryParams: { spot: answer.spot } },
        );
        this.orderContext.nameTable(answer.spot);
        if (this.findNeed() === 'seats') this.showInputSeat();
      }
    };
    this.dialogService.openAux(tableDialog(this.settingManager, mode), { storeId }, {}, onAnswer);
  }

  showInputSeat(): void {
    const { spot, storeId } = this.orderContext;
    const session = this.context.sessionId;
    this.routingService.navigateModal('order/dialog/input-seats', { spot, session, storeId });
  }
}
