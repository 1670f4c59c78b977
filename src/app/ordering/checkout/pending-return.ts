import { Injectable, inject } from '@angular/core';
import { type ActivatedRouteSnapshot, type GuardResult, RedirectCommand, Router } from '@angular/router';
import { firstValueFrom, retry, throwError, timer } from 'rxjs';
import { ConfigService } from '../../core/config/config.service';
import { OrderContext } from '../../core/context/order-context';
import { DataService } from '../../core/http/data.service';
import { isRefusal } from '../../core/http/request-builder';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { RoutingService } from '../../core/routing/routing.service';
import { findPost } from '../../core/storage/posts';
import { type PlacedOrder, tidyOrder } from '../../model/order/placed-order';
import { verdictOn } from '../checkout-extras/dialogs/payment-poll';
import type { PendingState } from './pending-order.guard';

/** One lost answer must not take the code away from whoever is about to pay it. */
const TRIES = 3;
const PAUSE = 1000;

/** The way back to a pending order whose page has gone. */
@Injectable({ providedIn: 'root' })
export class PendingReturn {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly orderContext = inject(OrderContext);
  private readonly routeGuard = inject(RouteGuardService);
  private readonly router = inject(Router);
  private readonly routingService = inject(RoutingService);

  /**
   * Right after a reload the code may still have to be paid. Else the order's page tells what has become of it, and without an order there is
   * only its menu.
   */
  async resume({ params, queryParams }: ActivatedRouteSnapshot, url: string): Promise<GuardResult> {
    // A new start for the order's own restaurant has no entry yet that could hold the code.
    const { orderId: named, ...query } = queryParams as { orderId?: string };
    const kept = ((named ? findPost({ id: Number(named) })?.code : history.state) ?? {}) as PendingState;
    if (!kept.orderId) return this.goMenu(url);
    const goTo = (...page: unknown[]) =>
      this.router.createUrlTree(['/order/store', params['storeId'], ...page], {
        queryParams: { ...query, back: null },
      });
    // After a step back, another code may have taken the place of this one.
    if (this.router.navigated || !(await this.bringBack(kept))) return goTo('order', kept.orderId);
    return !named || new RedirectCommand(goTo('pendingOrder'), { state: kept, replaceUrl: true });
  }

  /** Whether the order still waits for its payment, and all is there that its page needs. */
  async bringBack(kept: PendingState): Promise<boolean> {
    const { orderId, isShowPaynowQrcode, isShowStandardQrcode, charge, chargeAmount } = kept;
    const isWhole = isShowPaynowQrcode || isShowStandardQrcode || charge;
    const order = isWhole && (await this.findUnpaid(orderId));
    if (!order) return false;
    const data = { ...order, ...(chargeAmount && { chargeAmount }) };
    this.orderContext.responsePostedOrderJson = { data, charge };
    return true;
  }

  private goMenu(url: string): false {
    const { storeId, mode } = this.orderContext;
    const replaceUrl = true;
    if (storeId && mode) this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, { replaceUrl });
    // After a reload: the last checkpoint is the menu that the order came from.
    else this.routeGuard.goLastCheckpoint(url, { replaceUrl });
    return false;
  }

  /** Nothing either when the line is down. */
  private async findUnpaid(orderId: number | undefined): Promise<PlacedOrder | undefined> {
    const request = this.dataService
      .get<PlacedOrder | null>(`/api/v1/menu/order/${orderId}.json`, {
        deviceId: this.configService.getDeviceId(),
      })
      .pipe(
        retry({
          count: TRIES - 1,
          delay: (error) => (isRefusal(error) ? throwError(() => error as unknown) : timer(PAUSE)),
        }),
      );
    const order = tidyOrder(await firstValueFrom(request).catch(() => null));
    return order && !order.paid && verdictOn(order) === 'paying' ? order : undefined;
  }
}
