import { Component, inject, input, output } from '@angular/core';
import { CartService } from '../../../engine/cart/cart.service';
import type { OrderItem } from '../../../model/items/order-item';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { UnlockLineComponent } from './unlock-line.component';

/** What the guest has picked from unlocked categories, under a title that opens the choice again. */
@Component({
  selector: 'app-unlocked-category',
  imports: [UnlockLineComponent, screenParts],
  host: { class: 'block' },
  template: `
    <button type="button" class="ui-row min-h-11 py-0" (throttleClick)="choose.emit()">
      <app-icon source="mat" name="lock_open" />
      <span class="ui-row-text">{{ 'byod.dialogs.unlock-dialog.unlocked-category' | translate }}</span>
      <app-icon source="mat" name="chevron_right" />
    </button>
    @for (line of lines(); track line) {
      <app-unlock-line
        [line]="line"
        [marker]="marker()"
        [editable]="cartService.isComboOi(line)"
        (edit)="edit.emit(line)"
      />
    }
  `,
})
export class UnlockedCategoryComponent {
  readonly lines = input.required<readonly OrderItem[]>();
  readonly marker = input<'check' | 'dot'>('check');
  readonly choose = output();
  readonly edit = output<OrderItem>();

  protected readonly cartService = inject(CartService);
}
