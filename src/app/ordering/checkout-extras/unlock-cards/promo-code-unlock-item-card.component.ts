import { Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { OrderItem } from '../../../model/items/order-item';
import { discountIdOfLineKey } from '../../../model/order/unlock-rules';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { BaseUnlockItemCardComponent } from './base-unlock-item-card.component';
import { UnlockedCategoryComponent } from './unlocked-category.component';

/** The applied promo codes, each with what was picked from the categories that it has unlocked. */
@Component({
  selector: 'app-promo-code-unlock-item-card',
  imports: [IconComponent, TranslatePipe, UnlockedCategoryComponent],
  host: { class: 'flex flex-col gap-2 empty:hidden' },
  template: `
    @for (code of codes; track code) {
      <div class="rounded-md border border-line px-3">
        <div class="flex min-h-11 items-center gap-3">
          <app-icon class="text-good" source="mat" name="check_circle" size="24" />
          <span class="ui-row-text font-semibold">{{ code }}</span>
          <button
            type="button"
            class="icon-button -mr-2.5 text-ink-soft"
            [attr.aria-label]="('buttons.remove' | translate) + ' ' + code"
            (click)="$event.detail > 1 || removePromoCode(code)"
          >
            <app-icon source="mat" name="delete_outline" size="22" />
          </button>
        </div>
        @if (unlocksCategory(code)) {
          <app-unlocked-category
            class="border-t border-line pb-2"
            marker="dot"
            [lines]="linesOf(code)"
            (choose)="openUnlockCatDialog()"
            (edit)="unlockOiEditHandle($event)"
          />
        }
      </div>
    }
  `,
})
export class PromoCodeUnlockItemCardComponent extends BaseUnlockItemCardComponent {
  readonly promoCodeRemoveClicked = output<string>();

  protected readonly earnedBy = ['promoCode'] as const;

  /** A dismissed unlock takes its code from the manager only; the order keeps it until the next calculation. */
  protected get codes(): string[] {
    const { order, promoCode, promoCodes } = this.orderManager;
    const [applied, held] = order?.promoCodes?.length
      ? [order.promoCodes, promoCodes]
      : [[order?.promoCode], [promoCode]];
    return [...new Set(applied)].filter((code): code is string => !!code && held.includes(code));
  }

  removePromoCode(code: string): void {
    for (const { discountId, storeId } of this.linesOf(code))
      this.cartService.removeUnlockItemByDiscountId(discountId!, storeId);
    this.promoCodeRemoveClicked.emit(code);
  }

  protected isOfOwnKind(line: OrderItem): boolean {
    return OrderItem.isUnlockOrderItem(line);
  }

  protected unlocksCategory(code: string): boolean {
    return this.linesOf(code).some((line) => OrderItem.isOrderItemHasCategoryType(line, 'unlock'));
  }

  protected linesOf(code: string): OrderItem[] {
    const id = String(this.discountIdOf(code));
    return this.unlockOrderItems.filter(
      ({ discountId }) => discountId && discountIdOfLineKey(discountId) === id,
    );
  }

  private discountIdOf(text: string): number | string | undefined {
    return (
      this.cartService.getDiscountIdByCouponSetKey(text) ??
      this.orderManager.order?.discounts
        ?.filter(({ conditions }) => conditions?.some(({ type, code }) => type === 'code' && code === text))
        .at(-1)?.id
    );
  }
}
