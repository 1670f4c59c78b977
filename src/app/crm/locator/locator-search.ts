import { DestroyRef, inject, signal } from '@angular/core';
import { type Observable, type Subscription, finalize, map } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import type { RequestParams } from '../../core/http/request-builder';
import type { Address } from '../../model/member/member-records';
import { ClassicDataService } from '../../ui/services/classic/classic-data.service';
import { StoreService } from '../../ui/services/classic/store.service';
import { ALL, type Coordinates, type LocatorStore, calDistance, hasMode } from './locator-facts';

const RADIUS = 1_000_000;
const NEAREST = 10;

/** Which search has failed: that for a new place, a further page of it, a postal code, or who delivers. */
export type FailedSearch = 'place' | 'page' | 'postal' | 'delivery';

/** The stores that the locator lists: the brand's own, sorted here, or pages from the backend. A newer search drops the one before. */
export class LocatorSearch {
  private readonly context = inject(MemberContext);
  private readonly dataService = inject(ClassicDataService);
  private readonly dialogService = inject(DialogService);
  private readonly settings = inject(SettingManager);
  private readonly storeService = inject(StoreService);
  private readonly brandStores = (this.context.brand?.stores ?? []) as LocatorStore[];

  private readonly pageSize = this.settings.get('crm.maxFetchStore', 10) || 10;

  readonly shouldFetchOnline = !this.brandStores.length;
  /** The nearest first, once a position is known. */
  allStores = this.brandStores.filter((store) => store.location);
  readonly filiteredStores = signal(
    this.settings.get('crm.hideStoresBeforeSelectFilter', false) ? [] : this.allStores,
  );
  readonly isLoading = signal(false);

  /** The search by position that the list shows, and its last page that has arrived. */
  private paging?: { position: Coordinates; mode: string; listPage: number };
  private request?: Subscription;

  constructor(private readonly failed: (error: unknown, search: FailedSearch) => void) {
    inject(DestroyRef).onDestroy(() => this.request?.unsubscribe());
  }

  /** Without stores of the brand's own, this empties the list. */
  showMode(mode: string): void {
    this.show(this.allStores.filter((store) => mode === ALL || hasMode(store, mode)));
  }

  showAround(position: Coordinates, mode: string): void {
    if (!this.shouldFetchOnline) return this.getCloestStores(position);
    this.show([]);
    this.paging = { position, mode, listPage: 0 };
    this.nextPage();
  }

  getCloestStores(position: Coordinates, limit = NEAREST): void {
    const away = ({ distance = NaN }: LocatorStore) => (Number.isNaN(distance) ? Number.MAX_VALUE : distance);
    // Copies: the brand's records are also those of other pages, to which a distance is in metres.
    this.allStores = this.allStores
      .map((store) => ({ ...store, distance: calDistance(position, store.location ?? {}) }) as LocatorStore)
      .sort((a, b) => away(a) - away(b));
    this.show(this.allStores.slice(0, limit));
  }

  nextPage(): void {
    const { paging } = this;
    if (!paging || this.isLoading()) return;
    const { latitude, longitude } = paging.position;
    const offset = paging.listPage * this.pageSize;
    this.run(this.post(paging.mode, { latitude, longitude, offset }), offset ? 'page' : 'place', (stores) => {
      paging.listPage++;
      this.filiteredStores.update((listed) => [...listed, ...stores]);
    });
  }

  searchPostal(postal: string, mode: string): void {
    this.run(this.post(mode, { postal }), 'postal', (stores) => this.show(stores));
  }

  /** Lists the first open store that delivers there. */
  searchDelivery({ postal, latitude, longitude }: Address & { postal?: string }): void {
    const params = {
      brandId: this.context.brandId,
      country: this.context.country,
      postal: postal || undefined,
      ...(latitude && longitude ? { latitude, longitude } : {}),
    };
    const offers = this.dataService
      .get<{ store?: LocatorStore }[] | null>('/api/v1/shipping/availability.json', params)
      .pipe(
        map((entries) => (entries ?? []).flatMap(({ store }) => store ?? []).map(inKilometres)),
        finalize(() => this.dialogService.superloading(false)),
      );
    this.show([]);
    this.dialogService.superloading(true);
    this.run(offers, 'delivery', (stores) =>
      this.show(stores.filter((store) => this.storeService.isOpen(store)).slice(0, 1)),
    );
  }

  private post(mode: string, fields: RequestParams): Observable<LocatorStore[]> {
    const q = mode === ALL ? 'feature:byod' : `feature:byod modes:${mode}`;
    const limit = this.pageSize;
    const params = { q, brandId: this.context.brandId, ...fields, limit, radius: RADIUS };
    return this.dataService
      .postWithParams<LocatorStore[] | null>('/api/v1/store/store.json', params)
      .pipe(map((stores) => (stores ?? []).map(inKilometres)));
  }

  private run(
    stores: Observable<LocatorStore[]>,
    search: FailedSearch,
    take: (stores: LocatorStore[]) => void,
  ): void {
    this.request?.unsubscribe();
    this.isLoading.set(true);
    this.request = stores
      .pipe(finalize(() => this.isLoading.set(false)))
      .subscribe({ next: take, error: (error: unknown) => this.failed(error, search) });
  }

  private show(stores: LocatorStore[]): void {
    this.request?.unsubscribe();
    this.paging = undefined;
    this.filiteredStores.set(stores);
  }
}

function inKilometres(store: LocatorStore): LocatorStore {
  return store.distance ? ({ ...store, distance: store.distance / 1000 } as LocatorStore) : store;
}
