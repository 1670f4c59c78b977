import { Injectable, Injector, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Subject, filter, firstValueFrom } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import { OrderContext } from '../../core/context/order-context';
import { wakeUps } from '../../core/platform/wake-ups';
import { RoutingService } from '../../core/routing/routing.service';
import { OrderManager } from '../../engine/order/order-manager';
import { OrderContextManager } from '../../engine/store-entry/order-context-manager';
import { findClosure } from '../../engine/store-entry/service-check';
import { MenuPageWay } from '../menu/guards/menu-page-way';

const MINUTE = 60_000;
/** Whoever only answers a message finds the menu as it was. */
const SHORT_PAUSE = 5 * MINUTE;

/** Under a modal a dish may be half chosen, at the prices that the guest has seen. */
const isOrdering = (url: string) => /^[^?(]*\/(mode|cart|checkout)\b[^(]*$/.test(url);
const goesOn = (url: string) => /^[^?(]*\/(cart|checkout)\b[^(]*$/.test(url);

/**
 * Says whether menu, cart and checkout still have the prices and hours of now, and brings them up to date: when the phone wakes up, when
 * an order or its calculation was refused, and before one goes out. An order that nobody has looked at for long has a deadline; nothing
 * happens when it passes, the checkout asks.
 */
@Injectable({ providedIn: 'root' })
export class OrderTimerService {
  /** Minutes. */
  forceRefreshInterval = 60;
  maxTimestamp: Date | null = null;
  /** The menu of now is still to come, or was out of reach. */
  isOutdated = false;
  /** Menu and cart may have other prices than before. */
  readonly renewed = new Subject<void>();

  private readonly router = inject(Router);
  private readonly orderContext = inject(OrderContext);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly orderManager = inject(OrderManager);
  private readonly routingService = inject(RoutingService);
  private readonly settingManager = inject(SettingManager);
  private readonly menuPage = inject(MenuPageWay);
  private readonly injector = inject(Injector);
  private renewal?: Promise<boolean>;

  constructor() {
    wakeUps.subscribe((pause) => {
      this.isOutdated ||= pause > SHORT_PAUSE;
      this.keepUp(isOrdering);
    });
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(() => {
      // At a desk the page may never have been out of view.
      this.isOutdated ||= this.isOrderTimeout();
      this.keepUp(this.isOutdated ? isOrdering : goesOn);
    });
  }

  /** Starts the full interval again. The phone may have slept over the menu before this code was there. */
  startTimer(since = Date.now()): void {
    if (Date.now() - since > SHORT_PAUSE) {
      this.isOutdated = true;
      this.keepUp(isOrdering);
    }
    if (!this.isOrderTimeoutSet()) {
      this.maxTimestamp = null;
      return;
    }
    this.forceRefreshInterval = Number(this.settingManager.get('menu.forceRefreshInterval', 60));
    this.maxTimestamp = new Date(Date.now() + this.forceRefreshInterval * MINUTE);
    console.log('timer start/restarted with max timestamp = ', this.maxTimestamp);
  }

  /** Whether orders have a deadline here, not whether one is running. */
  isOrderTimeoutSet(): boolean {
    return this.settingManager.get('disableOrderTimeout', false) !== true;
  }

  isOrderTimeout(): boolean {
    return !!this.maxTimestamp && Date.now() > this.maxTimestamp.getTime();
  }

  /** The prices of the hour, from the menu that is there. True when the cart has others than before. */
  followClock(): boolean {
    return !this.orderContext.isCartSetAside && this.orderContextManager.refreshPriceRule();
  }

  /**
   * Menu, stock, and whether orders are taken, as they are now; the cart follows. Out of reach, all stays as it is: the backend has the
   * last word. False when the guest can't go on: the page to which they are led says why.
   */
  renew(): Promise<boolean> {
    return (this.renewal ??= this.bringUpToDate().finally(() => (this.renewal = undefined)));
  }

  private async bringUpToDate(): Promise<boolean> {
    this.isOutdated = false;
    try {
      // What a table owes is no matter of its menu.
      if (!this.orderContext.isCartSetAside) {
        const { MenuRenewal } = await import('../../engine/store-entry/menu-renewal');
        await firstValueFrom(this.injector.get(MenuRenewal).run(), { defaultValue: undefined });
      }
    } catch (error) {
      this.isOutdated = true;
      console.warn('The menu could not be renewed', error);
    }
    this.startTimer();
    if (this.leadsBack()) return false;
    this.renewed.next();
    return true;
  }

  private keepUp(isTime: (url: string) => boolean): void {
    if (this.orderContext.isPaying || !isTime(this.router.url)) return;
    if (this.isOutdated) void this.renew();
    else if (!this.leadsBack() && this.followClock()) this.renewed.next();
  }

  /**
   * To the menu of a store that has closed, and from the checkout to a line that asks. The bag stays as it is: the store may open again, or
   * another take it over.
   */
  private leadsBack(): boolean {
    const { orderContext, orderManager } = this;
    const { url } = this.router;
    if (!goesOn(url) || orderContext.isCartSetAside) return false;
    if (this.isClosed()) this.menuPage.open(orderContext.place);
    else if (/\/checkout\b/.test(url) && orderManager.findOpenLine())
      this.routingService.navigate(`/order/store/${orderContext.storeId}/cart`, { replaceUrl: true });
    else return false;
    return true;
  }

  /** What staff have decided for the cart's store and table, whatever the hours say. The stalls of a food court are judged one by one. */
  private isClosed(): boolean {
    const { store, mode, multi } = this.orderManager;
    if (!store || !mode || multi) return false;
    const { orderContext, orderContextManager } = this;
    return !!(findClosure(store, mode, orderContext.viewMode) ?? orderContextManager.findTableEnd(mode));
  }
}
