import { Injectable } from '@angular/core';

/** What the navigation bar shares with the page frame, the order page and the checkout. */
@Injectable({ providedIn: 'root' })
export class NavBarService {
  /** Whether the cart column of the desktop order page is open. */
  isCartClicked = false;
  /** Amount under the bag. */
  totalPrice?: number;

  /** Opens the cart column; without a true value it toggles. Answers whether the column is open now. */
  showCart(value?: boolean): boolean {
    this.isCartClicked = value || !this.isCartClicked;
    return this.isCartClicked;
  }
}
