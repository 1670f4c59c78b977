import { inject, Injectable } from '@angular/core';
import type { Subscription } from 'rxjs';
import { DialogService } from '../../core/dialog/dialog.service';
import { Owners } from '../../core/events/owners';
import { DataService } from '../../core/http/data.service';
import type { Address } from '../../model/member/member-records';
import type { Store } from '../../model/store/store';

export type DistributeMethod = 'takeaway' | 'delivery';

/** How a catering order is handed over: picked up at a store, or delivered to an address. */
@Injectable({ providedIn: 'root' })
export class CateringService {
  distributeMethod: DistributeMethod = 'takeaway';
  pickupStore: Store | null = null;
  deliveryAddress: Address | null = null;

  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  /** A late answer must not replace a later choice. */
  private request?: Subscription;

  constructor() {
    const owners = inject(Owners);
    owners.onEnd('person', () => this.setDeliveryAddress(null));
    owners.onEnd('order', () => this.resetCatering());
  }

  setDistributeMethod(method: DistributeMethod): void {
    this.distributeMethod = method;
  }

  getDistributeMethod(): DistributeMethod {
    return this.distributeMethod;
  }

  setPickupStore(store: Store | null): void {
    this.request?.unsubscribe();
    this.pickupStore = store;
  }

  setPickupStoreId(id: number | string): void {
    this.fetchStoreObjectByStoreId(id);
  }

  /** The same store stays until its new record is here. A former one goes at once: the order must not be made there. */
  fetchStoreObjectByStoreId(id: number | string): void {
    this.request?.unsubscribe();
    if (String(this.pickupStore?.id) !== String(id)) this.pickupStore = null;
    this.request = this.dataService
      .get<Store | null>(`/api/v1/store/store/${encodeURIComponent(id)}.json`)
      .subscribe({
        next: (store) => (this.pickupStore = store ?? this.pickupStore),
        error: (error: unknown) => {
          console.warn('The pickup store could not be loaded', error);
          if (!this.pickupStore) this.dialogService.showError(error);
        },
      });
  }

  setDeliveryAddress(address: Address | null): void {
    this.deliveryAddress = address;
  }

  getPickupStoreId(): number | undefined {
    return this.pickupStore?.id;
  }

  getDeliveryAddressId(): Address['id'] | undefined {
    return this.deliveryAddress?.id;
  }

  /** Whether the order has a place that fits how it gets to the guest. */
  hasPlace(): boolean {
    return !!(this.distributeMethod === 'delivery' ? this.getDeliveryAddressId() : this.getPickupStoreId());
  }

  resetCatering(): void {
    this.request?.unsubscribe();
    this.deliveryAddress = null;
    this.pickupStore = null;
    this.distributeMethod = 'takeaway';
  }
}
