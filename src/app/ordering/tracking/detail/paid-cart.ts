import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, takeUntil, timer } from 'rxjs';
import { LocalStorageHelper } from '../../../core/storage/local-storage-helper';
import { isCartKeptAfter } from '../../../engine/order/kept-cart';
import { OpenPosts } from '../../../engine/order/open-posts';
import { OrderManager } from '../../../engine/order/order-manager';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { PagePresence } from '../page-presence';

const CLEARED_FOR = 'cartClearedFor';
const REMEMBERED = 100;
/** By then the saved cart, which is being read at the start, has come back. */
const SECOND_CLEARING = 1500;

/** A guest who comes back from a gateway still has the cart that has just been paid. */
@Injectable()
export class PaidCart {
  private readonly destroyRef = inject(DestroyRef);
  private readonly openPosts = inject(OpenPosts);
  private readonly orderManager = inject(OrderManager);
  private readonly presence = inject(PagePresence);

  clear(orderId: string): void {
    // The address stays in the browser's history; opened again, in whichever tab, it must not take the next cart.
    const cleared = LocalStorageHelper.getLocal<string[]>(CLEARED_FOR) ?? [];
    if (cleared.includes(orderId)) return;
    LocalStorageHelper.setLocal(CLEARED_FOR, [...cleared, orderId].slice(-REMEMBERED));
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

  /** A sale or a bill that was paid at a gateway leaves the cart, and its other posts, as they are. */
  endOwnPost({ id, uuid, paid }: PlacedOrder): void {
    if (paid && isCartKeptAfter(id)) this.openPosts.end(uuid);
  }
}
