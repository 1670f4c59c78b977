import { Injectable, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { DirectoryContext } from '../../core/context/directory-context';
import { FollowPlaces } from '../../core/context/follow-places';
import { Places } from '../../core/context/places';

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
    const [router, directory] = [inject(Router), inject(DirectoryContext)];
    inject(FollowPlaces);
    // After a reload.
    void inject(Places).open();
    let menu = directory.menu.storeId;
    router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      // The sum is that of the menu that was looked at last. The bag may count another cart by now.
      if (!isOrdering(event.urlAfterRedirects) && directory.menu.storeId !== menu)
        this.totalPrice = undefined;
      menu = directory.menu.storeId;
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
