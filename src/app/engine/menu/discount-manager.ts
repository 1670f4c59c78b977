import { Injectable } from '@angular/core';
import { discountPrecision } from '../../model/order/grand-total';
import type { Store } from '../../model/store/store';

/** Discounts are the backend's; the app only knows how many decimal places they have. */
@Injectable({ providedIn: 'root' })
export class DiscountManager {
  getStoreGrandTotalPrecision(store: Store | null | undefined): number {
    return discountPrecision(store?.currency);
  }
}
