import { Injectable, Injector, inject } from '@angular/core';
import { Observable, ReplaySubject, catchError, of, tap } from 'rxjs';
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
  private storeId?: number;

  listen(store: Store | null | undefined, menu: Menu | null | undefined): void {
    if (!store || !menu) {
      return;
    }
    this.stop();
    this.stop = nothing;
    this.inventoryManager.inventory = {};
    if (isOnServer(store, menu)) {
      this.listenServer(store);
    } else {
      this.listenFirestore(store);
    }
  }

  /** Asks once; without an answer nothing counts as sold out. */
  listenServer(store: Store): void {
    this.storeId = store.id;
    const request = this.ask(store).subscribe();
    this.stop = () => request.unsubscribe();
  }

  /** The stock of now. Until it comes, or when it doesn't, the last one counts. A followed one is up to date. */
  renew(store: Store): Observable<unknown> {
    return store.menu && isOnServer(store, store.menu) ? this.ask(store) : of(null);
  }

  listenFirestore(store: Store): void {
    this.storeId = store.id;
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

  private ask({ id }: Store): Observable<unknown> {
    return this.dataService
      .get<{ inventory?: Inventory } | null>('/api/v1/menu/inventory.json', { storeId: id })
      .pipe(
        // The guest may have gone on to another store.
        tap((data) => id === this.storeId && this.change(data?.inventory ?? {})),
        catchError((error) => {
          console.warn('The stock could not be loaded', error);
          return of(null);
        }),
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

function isOnServer({ country }: Store, { settings }: Menu): boolean {
  return (
    location.hostname.includes('.cn') ||
    location.href.includes('cn=true') ||
    country === 'CN' ||
    settings?.['inventory'] === 'server'
  );
}
