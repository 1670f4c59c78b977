import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, take } from 'rxjs';
import { ConfigService } from '../../../core/config/config.service';
import { AppContext } from '../../../core/context/app-context';
import { OrderContext } from '../../../core/context/order-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import { type PlacedOrder, tidyOrder } from '../../../model/order/placed-order';
import { withoutFormerGuest } from '../former-guest';

/** On a later visit such a record is out of date. */
const taken = new WeakSet<PlacedOrder>();

/** Where the order's page gets its order from. */
@Injectable()
export class OrderLoader {
  private readonly context = inject(AppContext);
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  private readonly orderContext = inject(OrderContext);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly platformService = inject(PlatformService);

  /** The answer to the post that has just been made, where it holds all that the page shows. */
  takeKept(orderId: string): PlacedOrder | null {
    const order = this.orderContext.getCompletedOrder(orderId);
    if (!order || taken.has(order) || this.platformService.isEmbedded()) return null;
    if (!this.isSameStore(order) || !isCateringAndHaveLocation(order)) return null;
    taken.add(order);
    return order;
  }

  /** In every language. The settings of its store are in force when it arrives. */
  load(orderId: string, courtMode: boolean): Observable<PlacedOrder | null> {
    // A guest who has signed in since is still the one who ordered.
    const deviceId = this.configService.getDeviceId();
    const query = { locale: 'multi', court: this.context.court ? true : null, deviceId };
    const url = `/api/v1/menu/order/${encodeURIComponent(orderId)}.json`;
    const ask = () => this.dataService.getRaw<PlacedOrder | null>(url, query, true);
    return this.orderContextManager.passEndedSignIn(ask).pipe(
      map(withoutFormerGuest),
      map(tidyOrder),
      switchMap((order) => {
        if (!order) return of(null);
        if (order.gateway === 'mpgsqrlinktopay') this.callNotify(order);
        return this.loadStoreSettings(order, courtMode).pipe(map(() => order));
      }),
    );
  }

  private isSameStore({ storeId }: PlacedOrder): boolean {
    return String(storeId) === String(this.orderContext.store?.id);
  }

  private loadStoreSettings(order: PlacedOrder, courtMode: boolean): Observable<unknown> {
    const { storeId, type = '' } = (courtMode && order.subs?.[0]) || order;
    if (this.context.store?.menu?.settings || !storeId) return of(null);
    return this.orderContextManager.getMenuWithSession(storeId, type === 'preorder' ? 'byod' : type).pipe(
      take(1),
      // Whoever has paid must see the order, even if the store has gone.
      catchError((error: unknown) => {
        console.warn("The order shows without its store's settings", error);
        return of(null);
      }),
    );
  }

  /** This gateway doesn't tell the backend of a payment by itself. */
  private callNotify({ id, payInfo }: PlacedOrder): void {
    if (!id || !payInfo?.paymentConfigId) return;
    this.dataService
      .postWithParams('/api/v1/pay/notify.json', { payment: payInfo.paymentConfigId, orderId: id })
      .subscribe({ error: (error: unknown) => this.dialogService.showError(error) });
  }
}

function isCateringAndHaveLocation({ type, pickupStore }: PlacedOrder): boolean {
  return type !== 'catering' || !!pickupStore?.location?.full;
}
