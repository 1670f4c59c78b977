import { Injectable, inject } from '@angular/core';
import { CheckoutState } from './checkout-state';

const CART_SCROLL_PAUSE = 1000;

/** Brings parts of the checkout into view. */
@Injectable()
export class CheckoutScroll {
  /** The first action bar; the view that draws it says where it is. */
  btnPlaceOrder?: () => Element | null | undefined;
  /** The body of the cart panel while it is open. */
  openCartPanel?: () => Element | null | undefined;

  private readonly state = inject(CheckoutState);
  private lastCartScroll = -Infinity;

  scrollTo(elementId: string): void {
    show(document.getElementById(elementId));
  }

  /** Puts the cursor into the section's first field that is wrong; without one the section comes into view. */
  focusWrongField(sectionId: string): void {
    const field = document.querySelector<HTMLElement>(`#${sectionId} input.ng-invalid`);
    if (!field) return this.scrollTo(sectionId);
    field.focus({ preventScroll: true });
    // With its label above and its message below.
    field.style.scrollMarginBlock = 'var(--clear-of-bars, 4rem)';
    show(field);
  }

  scrollToBottom(): void {
    if (Date.now() - this.lastCartScroll < CART_SCROLL_PAUSE) return;
    this.lastCartScroll = Date.now();
    show(this.openCartPanel?.());
  }

  scrollIntoPlaceOrder(): void {
    this.state.isBtnPlaceOrderVisible = true;
    show(this.btnPlaceOrder?.());
  }

  _visibilityChangeHandler(visibility: string): void {
    this.state.isBtnPlaceOrderVisible = visibility === 'VISIBLE';
  }
}

function show(element: Element | null | undefined): void {
  // No further than needed: the footer lies below, and on a desktop the whole page would follow.
  element?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
}
