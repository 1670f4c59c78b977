import { Component, inject, output } from '@angular/core';
import { UnlockItemHandlerService } from '../../../engine/flow/unlock-item-handler.service';
import type { Discount } from '../../../model/discounts/discount';
import { OrderItem } from '../../../model/items/order-item';
import { discountIdOfLineKey } from '../../../model/order/unlock-rules';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { AppliedBenefitComponent } from './applied-benefit.component';
import { BaseUnlockItemCardComponent } from './base-unlock-item-card.component';
import { UnlockedCategoryComponent } from './unlocked-category.component';

/** The applied promo codes, each with what was picked from the categories that it has unlocked, and what is left to pick. */
@Component({
  selector: 'app-promo-code-unlock-item-card',
  imports: [AppliedBenefitComponent, UnlockedCategoryComponent, screenParts],
  host: { class: 'flex flex-col gap-2 empty:hidden' },
  template: `
    @for (code of codes; track code) {
      <div class="rounded-md border border-line px-3">
        <app-applied-benefit translate="no" [name]="code" (removed)="removePromoCode(code)" />
        @if (unlocksCategory(code)) {
          <app-unlocked-category
            class="border-t border-line pb-2"
            marker="dot"
            [lines]="linesOf(code)"
            (choose)="openUnlockCatDialog()"
            (edit)="unlockOiEditHandle($event)"
          />
        }
        @for (gift of leftToPick(code); track gift.id) {
          <button
            type="button"
            class="ui-row min-h-11 border-t border-line py-0"
            (throttleClick)="pick(gift)"
          >
            <app-icon source="mat" name="lock_open" />
            <span class="ui-row-text">{{ gift | i18n: context.userLang }}</span>
            <app-icon source="mat" name="chevron_right" />
          </button>
        }
      </div>
    }
  `,
})
export class PromoCodeUnlockItemCardComponent extends BaseUnlockItemCardComponent {
  readonly promoCodeRemoveClicked = output<string>();

  protected readonly earnedBy = ['promoCode'] as const;

  private readonly unlockItemHandlerService = inject(UnlockItemHandlerService);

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

  /** The guest has closed its dialog, or it was sold out. */
  protected leftToPick(code: string): Discount[] {
    const picked = new Set(
      this.unlockOrderItems.map(({ discountId }) => discountIdOfLineKey(`${discountId}`)),
    );
    return this.discountsOf(code).filter(
      ({ id, benefits }) => !picked.has(`${id}`) && benefits?.some(({ type }) => type?.startsWith('unlock')),
    );
  }

  protected pick({ id }: Discount): void {
    const isOffered =
      this.unlockItemHandlerService.processUnlockItem({ availableUnlockItemDiscounts: { [id]: {} } })
        .length || this.unlockCategoryHandlerService.editUnlockCategory([id]).length;
    if (!isOffered) this.dialogService.showToast('byod.pages.order-page.item-not-available-message');
  }

  protected isOfOwnKind(line: OrderItem): boolean {
    return OrderItem.isUnlockOrderItem(line);
  }

  protected unlocksCategory(code: string): boolean {
    return this.linesOf(code).some((line) => OrderItem.isOrderItemHasCategoryType(line, 'unlock'));
  }

  /** A code may bring several gifts, each with a discount of its own. */
  protected linesOf(code: string): OrderItem[] {
    const known = this.cartService.getDiscountIdByCouponSetKey(code);
    const ids = new Set([known, ...this.discountsOf(code).map(({ id }) => id)].map(String));
    return this.unlockOrderItems.filter(
      ({ discountId }) => discountId && ids.has(discountIdOfLineKey(`${discountId}`)),
    );
  }

  private discountsOf(text: string): Discount[] {
    const known = this.cartService.getDiscountIdByCouponSetKey(text);
    const isIt = (code?: string) => code?.toUpperCase() === text.toUpperCase();
    return (this.orderManager.order?.discounts ?? []).filter(
      ({ id, conditions }) =>
        `${id}` === `${known}` || conditions?.some(({ type, code }) => type === 'code' && isIt(code)),
    );
  }
}
