import { inject } from '@angular/core';
import { type Observable, filter, finalize, tap } from 'rxjs';
import { DirectoryContext } from '../core/context/directory-context';
import { DialogService } from '../core/dialog/dialog.service';
import { OrderManager } from '../engine/order/order-manager';
import type { StoreOrderManager } from '../engine/order/store-order-manager';
import type { Store } from '../model/store/store';
import { HandOver, orderPagePath } from './hand-over';

/** What the guest is asked before a stall of a food court moves the time that all stalls share. */
export class StallQuestion {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly orderManager = inject(OrderManager);
  private readonly dialogService = inject(DialogService);
  private readonly handOver = new HandOver();

  /**
   * Null where no dishes would move along. Nothing comes when the guest keeps the time, and goes back to the stall that they have dishes of.
   */
  ask(store: Store, times: { from: string; to: string }): Observable<unknown> | null {
    const other = this.findOtherStall(store);
    if (!other) return null;
    const page = 'directory.pages.time-selection-page';
    const question = this.dialogService.openConfirm(
      `${page}.whole-order-header`,
      this.dialogService.text(`${page}.whole-order-msg`, times),
      { okText: 'byod.components.no-service.change-time', cancelText: `${page}.keep-time` },
    );
    const keepTime = () =>
      this.handOver.navigateToOrderPage(orderPagePath(other.store.id, other.mode ?? ''), true, {});
    return question.afterClosed().pipe(
      tap((answer) => answer === 'confirm' || keepTime()),
      filter((answer) => answer === 'confirm'),
      finalize(() => question.close()),
    );
  }

  /** None where the time can't be kept anyway: it has passed, or this stall has dishes in the cart, too. */
  private findOtherStall(store: Store): StoreOrderManager | undefined {
    const { directoryContext } = this;
    const { multi, filledManagers } = this.orderManager;
    if (!multi || directoryContext.debugTimestamp || directoryContext.isSelectedTimeOutdated())
      return undefined;
    const isHere = filledManagers.some((manager) => `${manager.store.id}` === `${store.id}`);
    return isHere ? undefined : filledManagers.at(-1);
  }
}
