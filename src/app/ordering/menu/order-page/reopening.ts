import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { firstValueFrom, interval, merge } from 'rxjs';
import { OrderContext } from '../../../core/context/order-context';
import { DataService } from '../../../core/http/data.service';
import { wakeUps } from '../../../core/platform/wake-ups';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import { findClosure } from '../../../engine/store-entry/service-check';
import type { Store } from '../../../model/store/store';
import { OrderTimerService } from '../../checkout/order-timer.service';
import { MenuState } from './menu-state';

const MINUTE = 60_000;
/** Between two questions to the backend. */
const PAUSE = 3 * MINUTE;

/** Outside the hours of the store, or of its menu's periods. */
const BY_HOURS = /^openinghours|^(menu|modeUnavailable|orderingServiceUnavailable)$/;
const BY_STAFF = /^(closed|modeSuspended)$/;

/** Brings the menu as soon as the store takes orders: guests wait at its door, and a tablet may show overnight that it is closed. */
export class Reopening {
  private readonly dataService = inject(DataService);
  private readonly orderContext = inject(OrderContext);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly orderTimer = inject(OrderTimerService);
  private readonly router = inject(Router);
  private readonly state = inject(MenuState);
  private asked = Date.now();

  constructor() {
    merge(wakeUps, interval(MINUTE))
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.look());
  }

  private async look(): Promise<void> {
    const { store } = this.orderContext;
    // The menu may be yesterday's, and its dishes were worked out while the store was closed: the visit begins anew.
    if (store && this.isWaiting() && (await this.isOpenAgain(store)) && this.isWaiting())
      void this.orderTimer.renew();
  }

  /** Nothing changes behind a phone's lock, nor beneath a dialog in which the guest chooses another time or store. */
  private isWaiting(): boolean {
    const { noService, loadingMenu, view } = this.state;
    const isFree =
      !/^[^?]+\(/.test(this.router.url) && !document.querySelector('mat-dialog-container, dialog');
    return noService && !loadingMenu && view.isInView() && !document.hidden && isFree;
  }

  private async isOpenAgain(store: Store): Promise<boolean> {
    const { orderContextManager } = this;
    const { mode, noServiceCode, loadFailed } = this.state;
    const { viewMode } = this.orderContext;
    if (BY_HOURS.test(noServiceCode) && !loadFailed) {
      // What there was to order was worked out for an earlier time.
      orderContextManager.recalculateAavailableCategories();
      return orderContextManager.checkStore(store, mode).code !== noServiceCode;
    }
    if (!BY_STAFF.test(noServiceCode) || Date.now() - this.asked < PAUSE) return false;
    this.asked = Date.now();
    const record = this.dataService.get<Store | null>(`/api/v1/store/store/${store.id}.json`);
    const now = await firstValueFrom(record).catch(() => null);
    return !!now && !findClosure(now, mode ?? '', viewMode);
  }
}
