import { Injectable } from '@angular/core';
import type { Store } from '../model/store/store';

export interface VisitedStore {
  store: Partial<Store>;
  timestamp: number;
}

/** Will remember the store that the guest entered last. For now it remembers none. */
@Injectable({ providedIn: 'root' })
export class LastVisitedStoreContext {
  lastVisitedStores: VisitedStore[] = [];

  recordLastVisitStore(_store: Store): void {}
}
