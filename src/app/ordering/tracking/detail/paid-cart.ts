import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, takeUntil, timer } from 'rxjs';
import { LocalStorageHelper } from '../../../core/storage/local-storage-helper';
import { OrderManager } from '../../../engine/order/order-manager';
import { PagePresence } from '../page-presence';

const CLEARED_FOR = 'cartClearedFor';
/** By then the saved cart, which is being read at the start, has come back. */
const SECOND_CLEARING = 1500;

/** A guest who comes back from a gateway still has the cart that has just been paid. */
@Injectable()
export class PaidCart {
  private readonly destroyRef = inject(DestroyRef);
  private readonly orderManager = inject(OrderManager);
  private readonly presence = inject(PagePresence);

  clear(orderId: string): void {
    // The address stays in the browser's history; opened again, it must not take the next cart.
    if (LocalStorageHelper.getSessionStorage(CLEARED_FOR) === orderId) return;
    LocalStorageHelper.setSessionStorage(CLEARED_FOR, orderId);
    this.orderManager.clear();
    // For a guest who leaves sooner it happens then, before the next cart is begun.
    timer(SECOND_CLEARING)
      .pipe(
        takeUntil(this.presence.left),
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.orderManager.clear()),
      )
      .subscribe();
  }
}
