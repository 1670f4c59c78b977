import { ChangeDetectionStrategy, Component } from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';

@Component({
  selector: 'app-empty-cart',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-1 flex-col' },
  template: `
    <app-state
      kind="empty"
      picture="assets/images/empty-cart.svg"
      [title]="'byod.components.cart.cart-empty-title' | translate"
      [text]="'byod.components.cart.cart-empty-msg' | translate"
    />
  `,
})
export class EmptyCartComponent {}
