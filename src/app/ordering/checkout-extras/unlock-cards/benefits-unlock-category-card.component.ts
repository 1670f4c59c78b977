import { Component } from '@angular/core';
import { OrderItem } from '../../../model/items/order-item';
import { BaseUnlockItemCardComponent } from './base-unlock-item-card.component';
import { UnlockedCategoryComponent } from './unlocked-category.component';

/** The picks from categories that the order itself has unlocked, without a code or a reward. */
@Component({
  selector: 'app-benefits-unlock-category-card',
  imports: [UnlockedCategoryComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @let lines = unlockOrderItems;
    @if (lines.length) {
      <app-unlocked-category
        class="-mt-2"
        [lines]="lines"
        (choose)="openUnlockCatDialog()"
        (edit)="unlockOiEditHandle($event)"
      />
    }
  `,
})
export class BenefitsUnlockCategoryCardComponent extends BaseUnlockItemCardComponent {
  protected readonly earnedBy = ['others'] as const;

  protected isOfOwnKind(line: OrderItem): boolean {
    return OrderItem.isOrderItemHasCategoryType(line, 'unlock');
  }
}
