import { inject, Injectable } from '@angular/core';
import { BaseService } from '../../core/context/base.service';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import type { Benefit } from '../../model/discounts/benefit';
import type { Category } from '../../model/items/category';
import { getUnlockMax, getUnlockType } from '../../model/order/unlock-rules';
import type { Store } from '../../model/store/store';
import { CartService } from '../cart/cart.service';
import type { UnlockEntry } from '../cart/unlock-cart';
import { MenuManager } from '../menu/menu-manager';
import { MenuService } from '../menu/menu.service';
import { OrderManager } from '../order/order-manager';
import { UnlockChoice } from './unlock-choice';
import { UnlockCalculation, UnlockPair, UnlockPairs } from './unlock-pairs';

export interface UnlockDialogInput {
  unlocks: UnlockEntry[];
  isCheckoutPageSelectUnlock?: boolean;
}

export interface UnlockDialogAnswer {
  /** The dialog has moved the chosen lines into the order. */
  unlockItemChanged?: boolean;
  /** The promo code or offer behind the unlock is to be withdrawn. */
  handlePromoCodesOrOffer?: boolean;
}

/** Offers the categories that a calculated order has unlocked. */
@Injectable({ providedIn: 'root' })
export class UnlockCategoryHandlerService extends BaseService {
  /** False for the one calculation that follows a confirmed choice. */
  needCheckUnlock = true;
  isCheckoutPageSelectUnlock = false;

  private readonly orderManager = inject(OrderManager);
  private readonly cartService = inject(CartService);
  private readonly menuManager = inject(MenuManager);
  private readonly menuService = inject(MenuService);
  private readonly dialogService = inject(DialogService);
  private readonly routingService = inject(RoutingService);
  private readonly choice = inject(UnlockChoice);
  private readonly pairs = new UnlockPairs();

  processUnlockCategory(result?: UnlockCalculation | null): UnlockEntry[] {
    if (!this.needCheckUnlock) {
      this.needCheckUnlock = true;
      return [];
    }
    return this.offer(result);
  }

  /** Never left out: the guest may tap before the calculation that follows a choice. */
  editUnlockCategory(discountIds: (number | string)[], offerId?: number | string | null): UnlockEntry[] {
    return this.offer({ availableUnlockDiscountIds: discountIds, editedOfferId: offerId }, true);
  }

  getUnlockCats(store: Store): Category[] {
    const time = this.menuService.getUserSelectTime_number();
    const takeout = !!this.orderManager.order?.takeout;
    return this.menuManager.getAvailableUnlocks(store, time, takeout, this.orderManager.mode) ?? [];
  }

  showUnlockCategory(entries: UnlockEntry[]): void {
    if (entries.length) {
      this.cartService.createUnlockCatOrderManager(entries);
      const hadPicks = !this.cartService.unlockCatOrderManager?.isEmpty();
      this.popUpUnlockCatDialog({ unlocks: entries }, false, (answer) =>
        this.handleAnswer(answer, entries, hadPicks),
      );
    }
  }

  popUpUnlockCatDialog(
    input: UnlockDialogInput,
    autoClose = true,
    callback?: (answer?: UnlockDialogAnswer) => void,
  ): void {
    this.choice.isOpen = true;
    this.dialogService.openAux(
      'order/dialog/unlock',
      { ...input, isCheckoutPageSelectUnlock: this.isCheckoutPageSelectUnlock },
      { autoClose, queryParams: { disableClose: true } },
      callback,
    );
  }

  setCheckoutPageSelectUnlock(selected = false): void {
    this.isCheckoutPageSelectUnlock = selected;
  }

  private offer(result?: UnlockCalculation | null, isEdit = false): UnlockEntry[] {
    const discountIds = new Set(result?.availableUnlockDiscountIds?.map(String));
    if (!result || !discountIds.size) {
      return [];
    }
    const pairs = this.pairs.find('unlock', (discount) => discountIds.has(`${discount.id}`));
    const entries = this.makeEntries(pairs, result, isEdit);
    this.showUnlockCategory(entries);
    return entries;
  }

  /** Each category once, with the first discount that names it. */
  private makeEntries(pairs: UnlockPair[], result: UnlockCalculation, isEdit: boolean): UnlockEntry[] {
    const stores = new Map(pairs.map(({ store }) => [store.id, store]));
    const offered = [...stores.values()].flatMap((store) =>
      this.getUnlockCats(store).map((category) => ({ store, category })),
    );
    const entries = new Map<number, UnlockEntry>();
    for (const { discount, benefit } of pairs) {
      const offerIds = result.availableUnlockDiscounts?.[discount.id]?.offerIds;
      const offerId =
        result.editedOfferId ||
        // Under another offer the new picks would join the old ones instead of replacing them.
        (isEdit
          ? this.cartService.getOfferIdOfUnlock(discount.id)
          : this.cartService.getVacantOfferIdInOrderManager(offerIds));
      const applications = discount.conditions?.[0]?.applicable || 1;
      for (const { store, category } of offered) {
        if (!entries.has(category.id) && unlocksCategory(benefit, category)) {
          const max = getUnlockMax(benefit.max || 1, applications, category.unlockBenefitMax);
          // Nobody can pick where all is sold out or being prepared, and the dialog waits for the least.
          const isAnyLeft = category.groups[0]?.parentItems?.some(
            (item) => !this.cartService.findShortageOfAll(item, category),
          );
          const min = isAnyLeft ? Math.min(category.unlockBenefitMin || 0, max) : 0;
          entries.set(category.id, { store, category, min, max, unlockDiscount: discount, offerId });
        }
      }
    }
    return [...entries.values()];
  }

  private handleAnswer(
    answer: UnlockDialogAnswer | undefined,
    entries: UnlockEntry[],
    hadPicks: boolean,
  ): void {
    this.choice.isOpen = false;
    this.routingService.navigateCloseModal();
    const unlockManager = this.cartService.unlockCatOrderManager;
    if (answer?.unlockItemChanged) {
      // Taking the last pick back changes the total too.
      this.needCheckUnlock = !hadPicks && !!unlockManager?.isEmpty();
      if (!this.needCheckUnlock) {
        this.cartService.clearUnlockCatOrderManager(true);
      }
      return;
    }
    if (answer?.handlePromoCodesOrOffer) {
      this.cartService.withdrawUnlocks(entries);
      unlockManager?.clearOrderItems();
      // The total must follow what was withdrawn, without this dialog coming straight back.
      if (entries.some(({ unlockDiscount }) => getUnlockType(unlockDiscount) !== 'others')) {
        this.needCheckUnlock = false;
        return this.cartService.runCalculateOrderCheckoutCallback();
      }
    }
    this.needCheckUnlock = true;
  }
}

function unlocksCategory(benefit: Partial<Benefit>, category: Category): boolean {
  const codes = ((benefit.useCodes ? benefit.codes : [benefit.code]) ?? []).map(String);
  return codes.includes('all') || codes.includes(`${category.id}`);
}
