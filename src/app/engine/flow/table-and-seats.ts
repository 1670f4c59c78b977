import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { bringsToRoom, isRoomAskedFirst } from '../../core/config/room-first';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { type TableNeed, findTableNeed } from './table-need';

/** Asks for the table and the number of guests where the store needs them. */
export class TableAndSeats {
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly settingManager = inject(SettingManager);
  private readonly dialogService = inject(DialogService);
  private readonly routingService = inject(RoutingService);
  private readonly translate = inject(TranslateService);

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
    else if (need === 'stay') this.askForStay(() => void this.isNotConfirmed());
    else if (need === 'missing') {
      const error = this.translate.instant('byod.pages.order-page.spot-invalid');
      this.dialogService.showError({ status: '400', error });
    }
    return need !== 'none';
  }

  /** Their table's menu opens again, or goes on without it. */
  askForStay(goOn: () => void): void {
    const { orderContext } = this;
    const { storeId, mode, query } = orderContext.place;
    const { spot, key } = orderContext.leftTable ?? {};
    const text = (key: string, values?: object) => this.translate.instant(key, values) as string;
    this.dialogService
      .showConfirm('', text('byod.pages.order-page.still-at-table', { spot }), {
        okText: text('buttons.yes'),
        cancelText: text('buttons.no'),
      })
      .subscribe((answer) => {
        if (answer === 'confirm')
          this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, {
            queryParams: { ...query, spot, key },
            replaceUrl: true,
          });
        else if (answer) {
          orderContext.leaveTable();
          goOn();
        }
      });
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
    this.dialogService.openAux('order/dialog/input-table-no', { storeId }, {}, onAnswer);
  }

  showInputSeat(): void {
    const { spot, storeId } = this.orderContext;
    const session = this.context.sessionId;
    this.routingService.navigateModal('order/dialog/input-seats', { spot, session, storeId });
  }
}
