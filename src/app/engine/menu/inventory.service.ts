import { Injectable } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';
import type { Menu, Store } from '../../model/store/store';
import type { Inventory } from './inventory-manager';

/** Fetches or follows the stock of a store. */
@Injectable({ providedIn: 'root' })
export class InventoryService {
  private readonly changes = new ReplaySubject<Inventory>(1);
  /** Every new stock map; a new listener gets the last one at once. */
  readonly invChange$: Observable<Inventory> = this.changes.asObservable();

  /** Drops the known stock and starts the source of the store. */
  listen(_store: Store | null | undefined, _menu: Menu | null | undefined): void {
    throw new Error('not built yet');
  }

  listenServer(_store: Store): void {
    throw new Error('not built yet');
  }

  listenFirestore(_store: Store): void {
    throw new Error('not built yet');
  }
}
