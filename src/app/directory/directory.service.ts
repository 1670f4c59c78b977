import { Injectable, inject } from '@angular/core';
import { CateringService } from '../engine/choices/catering.service';
import { Store } from '../model/store/store';
import { DirectoryTimes } from './time/directory-times';

/** What other features ask of the store directory. */
@Injectable({ providedIn: 'root' })
export class DirectoryService extends DirectoryTimes {
  private readonly cateringService = inject(CateringService);

  /** The routing code can't import it. */
  getStoreClass(): typeof Store {
    return Store;
  }

  /** The store at which a catering order is picked up. */
  setPickupStoreId(storeId?: string | number | null): void {
    const id = this.directoryContext.state?.storeId ?? storeId;
    if (id) this.cateringService.setPickupStoreId(id);
  }
}
