import { Injectable, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Places } from '../../core/context/places';
import type { PlaceRecord } from '../../model/order/place-book';

/** What the navigation bar shares with the page frame, the order page and the checkout. */
@Injectable({ providedIn: 'root' })
export class NavBarService {
  /** Whether the cart column of the desktop order page is open. */
  isCartClicked = false;
  /** The amount as the bar draws it. */
  readonly drawnTotal = signal<number | undefined>(undefined);
  /** False until a page with much to draw shows its contents: what the bar can do without comes after them. */
  readonly isPageDrawn = signal(true);
  private readonly places = inject(Places);
  private total?: number;
  /** Whose amount it is. */
  private place?: PlaceRecord;

  constructor() {
    // After a reload.
    void this.places.open();
    inject(Router).events.subscribe((event) => event instanceof NavigationEnd && this.draw());
  }

  /** Amount under the bag. */
  get totalPrice(): number | undefined {
    return this.total;
  }

  set totalPrice(total: number | undefined) {
    const { here } = this.places.book;
    if (Object.is(total, this.total) && here === this.place) return;
    this.total = total;
    this.place = here;
    this.draw();
  }

  /** The cart sets it while the page is being drawn and the bar is done already, so the bar is drawn again right after. */
  private draw(): void {
    queueMicrotask(() => {
      // The bag may count another cart by now.
      const isCounted = this.places.book.current === this.place;
      this.drawnTotal.set(isCounted ? this.total : undefined);
    });
  }

  /** Opens the cart column; without a true value it toggles. Answers whether the column is open now. */
  showCart(value?: boolean): boolean {
    this.isCartClicked = value || !this.isCartClicked;
    return this.isCartClicked;
  }
}
