import { Injectable, Injector, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';

const isOrdering = (url: string) => url.startsWith('/order/');

/** What the navigation bar shares with the page frame, the order page and the checkout. */
@Injectable({ providedIn: 'root' })
export class NavBarService {
  /** Whether the cart column of the desktop order page is open. */
  isCartClicked = false;
  /** The amount as the bar draws it. */
  readonly drawnTotal = signal<number | undefined>(undefined);
  /** False until a page with much to draw shows its contents: what the bar can do without comes after them. */
  readonly isPageDrawn = signal(true);
  private total?: number;

  constructor() {
    const [router, injector, directory] = [inject(Router), inject(Injector), inject(DirectoryContext)];
    // After a reload. The web's home pages bring back more than the bag.
    if (/^\/(app|crm)\//.test(router.url)) directory.restoreBag();
    let wasOrdering = isOrdering(router.url);
    router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      const hasLeft = wasOrdering && !isOrdering(event.urlAfterRedirects);
      wasOrdering = isOrdering(event.urlAfterRedirects);
      // Whatever menu was looked at last, the bag counts the cart that waits. The sum was that of the menu.
      if (hasLeft && (!directory.state || injector.get(OrderContext).returnToCart()))
        this.totalPrice = undefined;
    });
  }

  /** Amount under the bag. */
  get totalPrice(): number | undefined {
    return this.total;
  }

  /** The cart sets it while the page is being drawn and the bar is done already, so the bar is drawn again right after. */
  set totalPrice(total: number | undefined) {
    if (Object.is(total, this.total)) return;
    this.total = total;
    queueMicrotask(() => this.drawnTotal.set(this.total));
  }

  /** Opens the cart column; without a true value it toggles. Answers whether the column is open now. */
  showCart(value?: boolean): boolean {
    this.isCartClicked = value || !this.isCartClicked;
    return this.isCartClicked;
  }
}
