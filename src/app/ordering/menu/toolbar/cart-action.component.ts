import { Component, EventEmitter, Input, Output, booleanAttribute } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';

/** The wide button that leads on from the cart, or from a menu list to the cart. */
@Component({ selector: 'app-cart-action', template: '' })
export class CartActionComponent extends BaseOrderComponent {
  /** The button sits in the cart. */
  @Input({ transform: booleanAttribute }) cart = false;
  @Input({ transform: booleanAttribute }) showSelectDiningPreference = false;
  @Input({ transform: booleanAttribute }) disableCheckout = false;
  @Input({ transform: booleanAttribute }) notConfirmed = false;
  /** The minimum amount; `status` is true while the order is below it. */
  @Input() checkOrderMin?: { value: number; status: boolean } | null;
  /** False on a menu list, where the button opens the cart. */
  @Input({ transform: booleanAttribute }) cartPage = true;

  @Output() readonly checkout = new EventEmitter<void>();
}
