import { Component, EventEmitter, Input, Output, booleanAttribute } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';

/** The bar of the ordering screens. */
@Component({
  selector: 'app-order-toolbar',
  imports: [AppNavBarComponent],
  template: `<app-nav-bar [back]="showBack" [favorite]="true" [noService]="noService" />`,
})
export class OrderToolbarComponent extends BaseOrderComponent {
  @Input({ transform: booleanAttribute }) showBack = false;
  @Input() mode?: string | null;
  /** The store can't take orders now: there is no bag. */
  @Input({ transform: booleanAttribute }) noService = false;

  /** The guest wants to enter a table number. */
  @Output() readonly openInputDialog = new EventEmitter<void>();
  /** The guest tapped the cart button. */
  @Output() readonly checkout = new EventEmitter<void>();
}
