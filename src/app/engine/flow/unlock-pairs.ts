import { inject } from '@angular/core';
import { OrderContext } from '../../core/context/order-context';
import type { Benefit } from '../../model/discounts/benefit';
import type { Discount } from '../../model/discounts/discount';
import type { Store } from '../../model/store/store';
import { OrderManager } from '../order/order-manager';

/** The calculation of the checkout, as far as it tells what discounts unlock. */
export interface UnlockCalculation {
  /** Discounts that open categories. */
  availableUnlockDiscountIds?: (number | string)[] | null;
  availableUnlockDiscounts?: UnlockOffers | null;
  /** Discounts that open single items. */
  availableUnlockItemDiscounts?: UnlockOffers | null;
  /** Set when the guest edits what an offer unlocked. */
  editedOfferId?: number | string | null;
}

/** By discount id: the guest's offers that carry the discount. */
export type UnlockOffers = Record<string, { offerIds?: (number | string)[] | null } | undefined>;

export interface UnlockPair {
  store: Store;
  discount: Discount;
  /** The discount's first benefit of the kind that was asked for. */
  benefit: Partial<Benefit>;
}

/** Finds the discounts that can unlock something in the stores of the current order. */
export class UnlockPairs {
  private readonly orderContext = inject(OrderContext);
  private readonly orderManager = inject(OrderManager);

  find(type: 'unlock' | 'unlockItem', applies: (discount: Discount) => boolean): UnlockPair[] {
    const pairs = this.orderContext.courtId ? this.findInCourt(type) : this.findInStores(type);
    return pairs.filter(({ discount }) => applies(discount));
  }

  private findInStores(type: string): UnlockPair[] {
    return this.orderManager
      .getManagers()
      .flatMap(({ store }) => withBenefit(store.menu?.discounts, type).map((found) => ({ ...found, store })));
  }

  /** The discounts of a food court name the stores that they unlock items of. */
  private findInCourt(type: string): UnlockPair[] {
    return withBenefit(this.orderContext.court?.discounts, type).flatMap((found) =>
      (found.discount.benefits?.[0]?.possibleStoreIds ?? []).flatMap((storeId) => {
        const store = this.openCourtStore(storeId);
        return store ? { ...found, store } : [];
      }),
    );
  }

  /** A store that the guest has not ordered from yet needs an order of its own for what is unlocked there. */
  private openCourtStore(storeId: number | string): Store | null {
    const store = this.orderManager.findOm(storeId)?.store;
    if (store?.menu) {
      return store;
    }
    const { court, mode, slimMenu } = this.orderContext;
    const slimStore = slimMenu?.[storeId] ?? null;
    if (slimStore && court && !store) {
      this.orderManager.createSwitchCourtOrder(court, slimStore, mode ?? '');
    }
    return slimStore;
  }
}

function withBenefit(
  discounts: readonly Discount[] | null | undefined,
  type: string,
): Omit<UnlockPair, 'store'>[] {
  return (discounts ?? []).flatMap((discount) => {
    const benefit = discount.benefits?.find((candidate) => candidate.type === type);
    return benefit ? { discount, benefit } : [];
  });
}
