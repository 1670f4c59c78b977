import { DestroyRef, computed, inject, signal } from '@angular/core';
import { type Observable, type Subscription, map } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { DirectoryContext, type Position } from '../../core/context/directory-context';
import { PlatformService } from '../../core/platform/platform.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { Data } from '../../model/data';
import { Court } from '../../model/store/court';
import type { SearchRecord } from '../../model/store/search-record';
import { Store } from '../../model/store/store';
import { type CateringLocation, DirectoryContextManager, PAGE_SIZE } from '../directory-context-manager';
import { NO_DISTANCE } from './store-facts';

/** In what the lists of stores differ. */
export interface SearchRules {
  mode: () => string;
  /** A web shop is nowhere: it needs no address and no filter. */
  isPlaceless?: boolean;
  hidesDistanceWithoutPosition?: boolean;
  endsAtEmptyPage?: boolean;
  /** Whether scrolling asks for further pages; it does unless this says no. */
  pages?: () => boolean;
  onFirstPage?: (stores: Store[]) => void;
}

/** A search for stores, page by page. It belongs to the component that makes it, as one of its fields. */
export class StoreSearch {
  /** Undefined until the first answer; null while nothing may be shown without a filter. */
  readonly stores = signal<Store[] | null | undefined>(undefined);
  readonly fetching = signal(false);
  readonly hasFailed = signal(false);
  /** Of the page that was asked for last. */
  readonly offset = signal(0);
  readonly isLoadingMore = computed(() => this.fetching() && this.offset() > 0);
  /** Counts the searches, not their pages. */
  readonly round = signal(0);
  /** The last page had room for more stores. */
  wasPageShort = false;

  private readonly context = inject(AppContext);
  private readonly settingManager = inject(SettingManager);
  private readonly platformService = inject(PlatformService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryContextManager = inject(DirectoryContextManager);

  private keyword?: string | null;
  /** It stays for later searches by words or region. */
  private postal?: string | null;
  private regionLatLng: Position | null = null;
  private useLocation = false;
  private endOfPage = false;
  private request?: Subscription;

  constructor(private readonly rules: SearchRules) {
    inject(DestroyRef).onDestroy(() => this.request?.unsubscribe());
  }

  onSearch({ type, keyword, lat, lng }: SearchRecord): void {
    const centre = lat && lng ? { latitude: lat, longitude: lng } : null;
    this.regionLatLng = centre;
    this.useLocation = type === 'region' || type === 'useCurrentLocation';
    this.keyword = type === 'postal' ? null : keyword;
    if (type === 'postal') this.postal = keyword;
    if (type === 'region' && !centre) this.stores.set([]);
    this.search();
  }

  /** From the first page. Answers that are still under way no longer count. */
  search(): void {
    this.round.update((round) => round + 1);
    this.load(0);
  }

  onScroll(): void {
    if (this.fetching() || this.endOfPage || !this.stores()?.length || this.rules.pages?.() === false) return;
    this.load(this.offset() + PAGE_SIZE);
  }

  retry(): void {
    if (this.hasFailed()) this.load(this.offset());
  }

  private load(offset: number): void {
    this.request?.unsubscribe();
    this.endOfPage = false;
    this.offset.set(offset);
    this.hasFailed.set(false);
    const { court } = this.context;
    if (court) {
      const typed = this.regionLatLng ? null : this.keyword;
      this.takePage(stallsOf(Data.toData(Court, court), this.rules.mode(), typed), 0);
      this.endOfPage = true;
      return;
    }
    this.fetching.set(this.isUseAnyFilter());
    if (!this.fetching()) return this.stores.set(null);

    const position = this.useLocation ? (this.regionLatLng ?? this.directoryContext.position) : null;
    this.request = this.requestPage(position, offset).subscribe({
      next: (stores) => {
        if (!position && this.rules.hidesDistanceWithoutPosition)
          for (const store of stores) store.distance = NO_DISTANCE;
        this.takePage(stores, offset);
      },
      error: () => {
        this.endOfPage = true;
        this.fetching.set(false);
        this.hasFailed.set(true);
      },
    });
  }

  private takePage(stores: Store[], offset: number): void {
    this.endOfPage = !stores.length && !!this.rules.endsAtEmptyPage;
    this.stores.update((known) => (offset ? [...(known ?? []), ...stores] : stores));
    this.fetching.set(false);
    if (offset) return;
    this.analyticsService.trackViewLocationList();
    this.rules.onFirstPage?.(stores);
  }

  private isUseAnyFilter(): boolean {
    if (this.rules.isPlaceless || !this.settingManager.get('hideDefaultStoresInDirectory', false))
      return true;
    return !!(this.regionLatLng || this.directoryContext.position || this.keyword || this.postal);
  }

  private requestPage(position: Position | null, offset: number): Observable<Store[]> {
    const { context, directoryContext, directoryContextManager: manager, keyword, postal } = this;
    const { mode, isPlaceless } = this.rules;
    const brandId = context.brandId ?? context.brand?.id ?? context.crm?.brandId ?? '';
    const query = [position, offset, keyword, postal, context.form?.country] as const;
    const isExact = this.settingManager.get('storeSearchFilterExactProvinceRegion', false);
    const chosen = isExact ? directoryContext.searchState : null;
    const area = [chosen?.selectedRegion?.code, chosen?.selectedSubRegion?.code] as const;

    if (directoryContext.isCatering() && !isPlaceless)
      return manager
        .searchCateringStore(brandId, ...query, ...area)
        .pipe(map((places) => cateringStores(this.count(places))));
    return manager
      .searchStores(brandId, mode(), this.platformService.getChannel(), ...query, null, ...area)
      .pipe(map((stores) => this.count(stores).filter((store) => isPlaceless || store.location?.latitude)));
  }

  /** Before those go that can't be shown: further pages may have others. */
  private count<T>(page: T[]): T[] {
    this.wasPageShort = page.length < PAGE_SIZE;
    return page;
  }
}

/** All stalls are here already, and all at one place. */
function stallsOf(court: Court, mode: string, typed?: string | null): Store[] {
  const words = (typed ?? '').toLowerCase().split(/\s+/);
  return (court.stores ?? []).filter((store) => {
    const names = Object.entries(store).filter(([field]) => /^(name|hint)/.test(field));
    const text = [...names, store.location?.full].join().toLowerCase();
    store.distance = NO_DISTANCE;
    return store.modes?.includes(mode) && words.every((word) => text.includes(word));
  });
}

function cateringStores(results: CateringLocation[]): Store[] {
  return results
    .filter(({ quota }) => quota > 0)
    .map(({ store, location }) => Data.toData(Store, { ...store, published: true, location }));
}
