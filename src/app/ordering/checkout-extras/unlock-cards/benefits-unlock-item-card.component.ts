import { Component, DestroyRef, type OnInit, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import { OrderItem } from '../../../model/items/order-item';
import type { Store } from '../../../model/store/store';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseUnlockItemCardComponent } from './base-unlock-item-card.component';
import { UnlockLineComponent } from './unlock-line.component';

interface StoreLines {
  storeId?: number;
  store?: Store;
  orderItems: OrderItem[];
}

/** The single items that discounts have added to the order, by store. */
@Component({
  selector: 'app-benefits-unlock-item-card',
  imports: [UnlockLineComponent, screenParts],
  host: { class: 'block empty:hidden' },
  template: `
    @if (unlockOrderItems.length) {
      <h3 class="ui-row min-h-0 pt-0">
        <app-icon source="mat" name="lock_open" />
        {{ 'byod.dialogs.unlock-dialog.unlocked-item' | translate }}
      </h3>
      @for (group of itemList; track group.storeId) {
        @if (orderManager.multi) {
          <p class="ui-note pt-1 pl-9">{{ group.store | i18n: context.userLang }}</p>
        }
        @for (line of group.orderItems; track line) {
          <app-unlock-line
            [line]="line"
            [editable]="cartService.isComboOi(line) || cartService.isAlacarteModifierOi(line)"
            (edit)="unlockOiEditHandle(line)"
          />
        }
      }
    }
  `,
})
export class BenefitsUnlockItemCardComponent extends BaseUnlockItemCardComponent implements OnInit {
  readonly calculateSubject = input.required<Observable<unknown>>();

  /** As of the last calculation; one follows every change of these lines. */
  protected itemList: StoreLines[] = [];
  protected readonly earnedBy = ['others', 'promoCode'] as const;

  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    this.calculateSubject()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => (this.itemList = this.groupByStore(this.unlockOrderItems)));
  }

  protected isOfOwnKind(line: OrderItem): boolean {
    return OrderItem.isOrderItemHasCategoryType(line, 'unlockItem');
  }

  private groupByStore(lines: OrderItem[]): StoreLines[] {
    return [...new Set(lines.map(({ storeId }) => storeId))].map((storeId) => ({
      storeId,
      store: this.orderManager.findOm(storeId)?.store,
      orderItems: lines.filter((line) => line.storeId === storeId),
    }));
  }
}
