import { Component, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UnlockItemHandlerService } from '../../../engine/flow/unlock-item-handler.service';
import type { Discount } from '../../../model/discounts/discount';
import { OrderItem } from '../../../model/items/order-item';
import { discountIdOfLineKey } from '../../../model/order/unlock-rules';
import { ThrottleClickDirective } from '../../../ui/behaviours/throttle-click.directive';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { BaseUnlockItemCardComponent } from './base-unlock-item-card.component';
import { UnlockedCategoryComponent } from './unlocked-category.component';

/** The applied promo codes, each with what was picked from the categories that it has unlocked, and what is left to pick. */
@Component({
  selector: 'app-promo-code-unlock-item-card',
  imports: [
    IconComponent,
    LocaleStringPipe,
    ThrottleClickDirective,
    TranslatePipe,
    UnlockedCategoryComponent,
  ],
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
        @for (gift of leftToPick(code); track gift.id) {
          <button
            type="button"
            class="ui-row min-h-11 border-t border-line py-0"
            appThrottleClick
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
    if (!isOffered)
      this.dialogService.showToast(this.t.instant('byod.pages.order-page.item-not-available-message'));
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

  private discountIdOf(code: string): number | string | undefined {
    return this.cartService.getDiscountIdByCouponSetKey(code) ?? this.discountsOf(code).at(-1)?.id;
  }

  private discountsOf(text: string): Discount[] {
    const known = this.cartService.getDiscountIdByCouponSetKey(text);
    return (this.orderManager.order?.discounts ?? []).filter(
      ({ id, conditions }) =>
        `${id}` === `${known}` || conditions?.some(({ type, code }) => type === 'code' && code === text),
    );
  }
}
