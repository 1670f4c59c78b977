import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, forkJoin, map, of } from 'rxjs';
import { AppContext } from '../../core/context/app-context';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import type { OrderSession } from '../../model/store/order-session';
import type { Store } from '../../model/store/store';
import { InventoryService } from '../menu/inventory.service';
import { OrderManager } from '../order/order-manager';
import { OrderContextManager } from './order-context-manager';
import { OrderSessionLoader } from './order-session-loader';
import { StoreMenuLoader } from './store-menu-loader';

/** Fetches what staff have changed while guests are ordering: menu, stock, and whether store and table take orders. */
@Injectable({ providedIn: 'root' })
export class MenuRenewal {
  private readonly appContext = inject(AppContext);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly orderContext = inject(OrderContext);
  private readonly orderManager = inject(OrderManager);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly inventoryService = inject(InventoryService);
  private readonly menus = new StoreMenuLoader();
  private readonly sessions = new OrderSessionLoader();
  /** Stores whose last menu had no dishes. */
  private readonly emptied = new Set<number>();

  /** The cart follows, unless the guest has entered another menu meanwhile. The other stalls of a food court's order come along. */
  run(): Observable<void> {
    const { menuUrl: url } = this.orderContextManager;
    const { store } = this.orderContext;
    if (!url) return EMPTY;
    return forkJoin([
      // A sign-in that has ended overnight would keep yesterday's menu.
      this.orderContextManager.passEndedSignIn(() => this.menus.load(url)),
      this.loadOtherStalls(),
      store ? this.inventoryService.renew(store) : of(null),
      this.renewTable(),
    ]).pipe(map(([store, stalls]) => this.replaceMenu(url, store, stalls)));
  }

  private loadOtherStalls(): Observable<(Store | null)[]> {
    const others = this.orderManager.filledManagers
      .filter(({ store }) => store.id !== this.orderContext.store?.id)
      .map(({ store, mode }) =>
        orKeep(this.orderContextManager.getMenuWithoutChangeAnyContext(store.id, mode ?? '')),
      );
    return others.length ? forkJoin(others) : of([]);
  }

  /** Friends may have ordered or paid, or the table has ended. Nothing else of the session changes beneath a page that is in use. */
  private renewTable(): Observable<unknown> {
    const { orderContext } = this;
    const { session, storeId, spot, initMode } = orderContext;
    if (!session || !storeId || !spot || initMode !== 'byod') return of(null);
    const take = ({ payable, spot = session.spot }: OrderSession) => {
      Object.assign(session, { payable, spot });
      orderContext.spotData = spot ?? null;
    };
    return orKeep(this.sessions.ask(storeId, initMode).pipe(map((now) => now && take(now))));
  }

  private replaceMenu(url: string, store: Store, stalls: (Store | null)[]): void {
    const { orderContext, orderManager, orderContextManager } = this;
    // The last menu may be that of an order which was to be paid again: its prices are not the cart's.
    if (
      url !== orderContextManager.menuUrl ||
      !orderManager.store ||
      orderContext.store !== orderManager.store
    )
      return;
    for (const stall of stalls) if (stall && this.isCredible(stall)) orderManager.setStoreMenu(stall);
    if (this.isCredible(store)) {
      orderContextManager.setMenuData(url, store);
      this.appContext.store = store;
      orderContext.pos = store.pos;
      orderManager.store = store;
      orderManager.setStoreMenu(store);
      this.directoryContext.publishDefaultSharedData(store, orderContext.mode, orderContext.spot);
      orderContextManager.setPassMarkers();
    }
    orderContextManager.refreshPriceRule(true);
  }

  /** A menu without dishes is more likely a fault, which would cost the guest the cart. The next answer counts. */
  private isCredible({ id, closed, menu }: Store): boolean {
    const hasDishes = !!menu?.groups?.some(({ items }) => items?.length);
    const wasEmpty = this.emptied.has(id);
    if (hasDishes) this.emptied.delete(id);
    else this.emptied.add(id);
    return hasDishes || !!closed || (wasEmpty && !!menu);
  }
}

/** What can't be had leaves the last one in force. */
function orKeep<T>(answer: Observable<T>): Observable<T | null> {
  return answer.pipe(
    catchError((error) => {
      console.warn('Not up to date', error);
      return of(null);
    }),
  );
}
