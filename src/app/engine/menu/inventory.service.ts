import { Injectable, Injector, inject } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';
import { DataService } from '../../core/http/data.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { FirestoreService } from '../../core/realtime/firestore.service';
import type { Menu, Store } from '../../model/store/store';
import { Inventory, InventoryManager } from './inventory-manager';

const nothing = (): void => undefined;

/** Fetches or follows the stock of the store that is being ordered from. */
@Injectable({ providedIn: 'root' })
export class InventoryService {
  private readonly changes = new ReplaySubject<Inventory>(1);
  /** Every new stock map; a new listener gets the last one at once. */
  readonly invChange$: Observable<Inventory> = this.changes.asObservable();

  private readonly inventoryManager = inject(InventoryManager);
  private readonly dataService = inject(DataService);
  private readonly injector = inject(Injector);
  private readonly platformService = inject(PlatformService);
  /** Ends the source of the store before, so that its stock can't reach the next one. */
  private stop = nothing;

  listen(store: Store | null | undefined, menu: Menu | null | undefined): void {
    if (!store || !menu) {
      return;
    }
    this.stop();
    this.stop = nothing;
    this.inventoryManager.inventory = {};
    const fromServer =
      location.hostname.includes('.cn') ||
      location.href.includes('cn=true') ||
      store.country === 'CN' ||
      menu.settings?.['inventory'] === 'server';
    if (fromServer) {
      this.listenServer(store);
    } else {
      this.listenFirestore(store);
    }
  }

  /** Asks once; without an answer nothing counts as sold out. */
  listenServer(store: Store): void {
    const request = this.dataService
      .get<{ inventory?: Inventory } | null>('/api/v1/menu/inventory.json', { storeId: store.id })
      .subscribe({
        next: (data) => this.change(data?.inventory ?? {}),
        error: (error) => console.warn('The stock could not be loaded', error),
      });
    this.stop = () => request.unsubscribe();
  }

  listenFirestore(store: Store): void {
    let stop = nothing;
    let stopped = false;
    this.stop = () => {
      stopped = true;
      stop();
    };
    import('../../core/realtime/firestore.service').then(
      ({ FirestoreService }) => {
        if (!stopped) stop = this.follow(store, this.injector.get(FirestoreService));
      },
      (error: unknown) => console.warn('The stock can not be followed', error),
    );
  }

  private follow(store: Store, firestoreService: FirestoreService): () => void {
    if (!firestoreService.isAvailable()) return nothing;
    if (!firestoreService.app) {
      firestoreService.switchContext(store as { statusUrl?: string });
      firestoreService.init();
    }
    const target: { inventory?: Inventory } = { inventory: {} };
    const stop = firestoreService.listenContentById('Inventory', `S-${store.id}`, target, () => {
      if (target.inventory) {
        this.change(target.inventory);
        this.platformService.redrawUI();
      }
    });
    return stop ?? nothing;
  }

  private change(inventory: Inventory): void {
    this.inventoryManager.inventory = inventory;
    this.changes.next(inventory);
  }
}
