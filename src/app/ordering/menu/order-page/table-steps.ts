import { inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { ConfigService } from '../../../core/config/config.service';
import { tableDialog } from '../../../core/config/room-first';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { OrderContext } from '../../../core/context/order-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { TableNoService } from '../../../engine/choices/table-no.service';
import { OrderFlowManager } from '../../../engine/flow/order-flow-manager';
import { StayQuestion } from '../../../engine/flow/stay-question';
import type { TableNeed } from '../../../engine/flow/table-need';
import { OrderManager } from '../../../engine/order/order-manager';
import { Data } from '../../../model/data';
import type { OrderSession } from '../../../model/store/order-session';
import { Spot } from '../../../model/store/store-records';
import type { EntryArticles } from './entry-articles';
import { MenuState } from './menu-state';

/** Asks for the table and the number of guests where the store needs them. */
export class TableSteps {
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly orderManager = inject(OrderManager);
  private readonly deepLinkService = inject(DeepLinkService);
  private readonly orderFlowManager = inject(OrderFlowManager);
  private readonly stayQuestion = inject(StayQuestion);
  private readonly tableNoService = inject(TableNoService);
  private readonly dataService = inject(DataService);
  private readonly configService = inject(ConfigService);
  private readonly settingManager = inject(SettingManager);
  private readonly routingService = inject(RoutingService);
  private readonly dialogService = inject(DialogService);
  private readonly state = inject(MenuState);

  constructor(private readonly articles: EntryArticles) {}

  /** Answers what is still under way. */
  ask(need: TableNeed, session: OrderSession | null): Subscription {
    const { spot } = this.orderContext;
    const { orderFlowManager: flow } = this;
    if (need === 'stay') {
      this.stayQuestion.ask(() => flow.isOrderContextSeatsNotConfirmed() || this.articles.open());
    } else if (need === 'table') {
      this.openInputTableDialog();
    } else if (need === 'seats' && spot) {
      // 0 seats is an answer too.
      const seats = session?.spot?.seats || (this.orderContext.seats ?? null);
      if (seats === null) return this.checkSpot(spot);
      this.setSeats(seats);
    } else {
      this.articles.open();
    }
    return Subscription.EMPTY;
  }

  openInputTableDialog(): void {
    const { storeId, mode } = this.state;
    const onAnswer = (answer?: { back?: boolean; spot?: string }): void => {
      const spot = answer?.back ? undefined : answer?.spot;
      const isSeated = spot ? this.tableNoService.nameTable(spot) : null;
      // Now: a dish that one tap adds opens no dialog that would ask later.
      if (spot && this.settingManager.get('menu.inputSeats', false))
        void isSeated?.then(() => this.checkSpot(spot));
      else this.articles.open();
    };
    this.dialogService.openAux(tableDialog(this.settingManager, mode), { storeId }, {}, onAnswer);
  }

  private checkSpot(spot: string): Subscription {
    const { storeId } = this.state;
    const query = { storeId, spot, deviceId: this.configService.getDeviceId(), check: true };
    const take = (answer: object[] | null): void => {
      const seats = Data.toDataArray(Spot, answer ?? []).find(({ name }) => name === spot)?.seats;
      if (seats) return this.setSeats(seats);
      const session = this.context.sessionId;
      this.routingService.navigateModal('order/dialog/input-seats', { spot, session, storeId });
    };
    return this.dataService
      .get<object[] | null>('/api/v1/menu/spot.json', query)
      .subscribe({ next: take, error: (error) => this.dialogService.showError(error) });
  }

  private setSeats(seats: number): void {
    this.orderContext.seats = seats;
    this.orderManager.setSeats(seats);
    // A link's dishes may have waited for it.
    this.deepLinkService.arrived.next();
  }
}
