import { inject, NgZone } from '@angular/core';
import type { Params } from '@angular/router';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import type { DialogComponent } from '../../core/dialog/dialog-controller';
import { DialogService } from '../../core/dialog/dialog.service';
import { CartService } from '../cart/cart.service';
import { OrderManager } from '../order/order-manager';
import { OrderContextManager } from '../store-entry/order-context-manager';

/** What the time selector answers; without a time the guest closed it, or there was none to choose. */
export type TimeSelectionAnswer =
  { userSelectTime?: number; needRefreshPaymentOptions?: boolean; error?: string } | null | undefined;

export interface TimeChangeSteps {
  /** Asks before lines are dropped; without it the cart keeps all its lines. */
  dialogComponent?: DialogComponent | null;
  noInvalidLine?(answer: TimeSelectionAnswer): void;
  linesRemoved?(answer: TimeSelectionAnswer): void;
  noTime?(answer: TimeSelectionAnswer): void;
}

/** Lets the guest choose another time, and takes the order along. */
export class TimeChange {
  private readonly zone = inject(NgZone);
  private readonly dialogService = inject(DialogService);
  private readonly cartService = inject(CartService);
  private readonly orderManager = inject(OrderManager);
  private readonly orderContext = inject(OrderContext);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly directoryContext = inject(DirectoryContext);

  showTimeSelection(input: object, queryParams: Params | null | undefined, steps: TimeChangeSteps): void {
    const extras = queryParams ? { queryParams } : {};
    const onAnswer = (answer: TimeSelectionAnswer): void => {
      this.zone.run(() => setTimeout(() => this.handle(answer, steps)));
    };
    this.dialogService.openAux('directory/time-selection', { ...input, qp: extras }, extras, onAnswer);
  }

  /** The new time stays in the directory's temporary state until the guest accepts what it costs. */
  handle(answer: TimeSelectionAnswer, steps: TimeChangeSteps): void {
    const time = answer?.userSelectTime;
    if (typeof time !== 'number' || Number.isNaN(time)) {
      steps.noTime?.(answer);
      return;
    }
    const { validOrder, invalidOrderItems } = this.cartService.checkAvailabilityOrderItemOnCart(time);
    if (!invalidOrderItems.length || !steps.dialogComponent) {
      this.applyTime();
      steps.noInvalidLine?.(answer);
      return;
    }
    this.dialogService
      .openComponent<{ action: string }>(steps.dialogComponent, {
        orderItems: invalidOrderItems,
        trigger: 'changeTime',
      })
      .afterClosed()
      .subscribe((result) => {
        if (result?.action === 'yes') {
          this.applyTime();
          this.orderManager.clearOrderItems();
          this.orderManager.reconstructOrder(validOrder);
          steps.linesRemoved?.(answer);
        }
      });
  }

  private applyTime(): void {
    const { store, mode, spot } = this.orderContext;
    this.directoryContext.applyTempState();
    if (store) {
      this.directoryContext.publishDefaultSharedData(store, mode, spot);
    }
    this.orderContextManager.refreshPriceRule(true);
  }
}
