import { Injectable, inject } from '@angular/core';
import { type ActivatedRouteSnapshot, type GuardResult, RedirectCommand, Router } from '@angular/router';
import { firstValueFrom, retry, throwError, timer } from 'rxjs';
import { ConfigService } from '../../core/config/config.service';
import { OrderContext } from '../../core/context/order-context';
import { DataService } from '../../core/http/data.service';
import { isRefusal } from '../../core/http/request-builder';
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
  private readonly router = inject(Router);

  /** Right after a reload the code may still have to be paid. Else the order's page tells what has become of it. */
  async resume(kept: PendingState, { params, queryParams }: ActivatedRouteSnapshot): Promise<GuardResult> {
    const { orderId } = kept;
    const store = ['/order/store', params['storeId']];
    const query = { ...queryParams, orderId: null, back: null };
    // After a step back, another code may have taken the place of this one.
    if (!this.router.navigated && (await this.bringBack(kept))) {
      if (!queryParams['orderId']) return true;
      const page = this.router.createUrlTree([...store, 'pendingOrder'], { queryParams: query });
      return new RedirectCommand(page, { state: kept, replaceUrl: true });
    }
    return this.router.createUrlTree([...store, 'order', orderId], { queryParams: query });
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
