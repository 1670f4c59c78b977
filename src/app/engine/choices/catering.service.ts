import { inject, Injectable } from '@angular/core';
import { DELIVERY, DirectoryContext, TAKEAWAY } from '../../core/context/directory-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { DataService } from '../../core/http/data.service';
import type { Address } from '../../model/member/member-records';
import type { Store } from '../../model/store/store';

export type DistributeMethod = 'takeaway' | 'delivery';

/** How a catering order gets to the guest, as they have chosen it for its menu: picked up at a store, or delivered to an address. */
@Injectable({ providedIn: 'root' })
export class CateringService {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);

  getDistributeMethod(): DistributeMethod {
    return this.directoryContext.state?.distributeMethod ?? TAKEAWAY;
  }

  get deliveryAddress(): Address | null {
    return this.directoryContext.state?.deliveryAddress ?? null;
  }

  get pickupStore(): Store | null {
    const { distributeMethod, storeId, store } = this.directoryContext.state ?? {};
    const isKnown = distributeMethod === TAKEAWAY && !!store && `${store.id}` === `${storeId}`;
    return isKnown ? (store as Store) : null;
  }

  getPickupStoreId(): number | undefined {
    return this.pickupStore?.id;
  }

  getDeliveryAddressId(): Address['id'] | undefined {
    return this.deliveryAddress?.id;
  }

  /** Whether the order has a place that fits how it gets to the guest. */
  hasPlace(): boolean {
    return !!(this.getDistributeMethod() === DELIVERY
      ? this.getDeliveryAddressId()
      : this.getPickupStoreId());
  }

  /** For a choice that names the store alone, or has its texts in another language. */
  loadPickupStore(): void {
    const { state } = this.directoryContext;
    if (state?.distributeMethod !== TAKEAWAY || !state.storeId) return;
    this.dataService
      .get<Store | null>(`/api/v1/store/store/${encodeURIComponent(state.storeId)}.json`)
      .subscribe({
        next: (store) => {
          // The guest may have chosen another one since.
          if (store && `${store.id}` === `${this.directoryContext.state?.storeId}`)
            this.directoryContext.changeState({ store });
        },
        error: (error: unknown) => {
          console.warn('The pickup store could not be loaded', error);
          const isWanted = `${this.directoryContext.state?.storeId}` === `${state.storeId}`;
          if (isWanted && !this.pickupStore) this.dialogService.showError(error);
        },
      });
  }
}
