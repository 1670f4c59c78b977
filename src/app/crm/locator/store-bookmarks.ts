import { computed, inject, signal } from '@angular/core';
import { ConfigService } from '../../core/config/config.service';
import { MemberContext } from '../../core/context/member-context';
import { ClassicDataService } from '../../ui/services/classic/classic-data.service';
import type { LocatorStore } from './locator-facts';
import type { LocatorSearch } from './locator-search';
import { type FavoriteMap, SavedStoreService } from './saved-store.service';

const BOOKMARK_URL = '/api/v1/store/bookmark.json';

interface Bookmark {
  store?: LocatorStore;
  favorite?: boolean;
}

/** Keeps the favourite stores of the device and of the backend in step. */
export class StoreBookmarks {
  /** The favourites among the listed stores; where stores come from searches, also those that no search has found. */
  readonly savedStore = computed(() => {
    const stores = [...(this.search.shouldFetchOnline ? this.known() : []), ...this.search.filiteredStores()];
    const favorites = this.saveStoreService.storeFavoriteMap;
    return [...new Map(stores.map((store) => [store.id, store])).values()].filter(({ id }) => favorites[id]);
  });

  private readonly configService = inject(ConfigService);
  private readonly context = inject(MemberContext);
  private readonly dataService = inject(ClassicDataService);
  private readonly saveStoreService = inject(SavedStoreService);
  private readonly known = signal<LocatorStore[]>([]);
  private readonly sending = new Set<number>();
  /** The backend's list may be older than these. */
  private tapped: FavoriteMap = {};

  constructor(private readonly search: LocatorSearch) {}

  fetchStoreBookmark(): void {
    const { context, saveStoreService } = this;
    const session = this.configService.getSessionId();
    const params = { type: 'Store', brandId: context.brandId, groupId: context.brand?.['groupId'] as number };
    this.tapped = {};
    saveStoreService.load();
    this.dataService.get<Bookmark[] | null>(BOOKMARK_URL, params).subscribe({
      next: (bookmarks) => {
        if (session !== this.configService.getSessionId()) return;
        const entries = (bookmarks ?? []).flatMap(({ store, favorite }) =>
          store ? { store, favorite } : [],
        );
        const map = Object.fromEntries(entries.map(({ store, favorite }) => [store.id, !!favorite]));
        saveStoreService.storeFavoriteMap = { ...map, ...this.tapped };
        saveStoreService.save();
        this.known.update((known) => [...entries.map(({ store }) => store), ...known]);
      },
      error: (error: unknown) => console.warn('The saved stores are those of the device', error),
    });
  }

  /** The heart turns at once, and back when the backend doesn't take it. */
  favouriteClicked(storeId: number): void {
    if (this.sending.has(storeId)) return;
    this.sending.add(storeId);
    const favorite = !this.saveStoreService.storeFavoriteMap[storeId];
    const listed = this.search.filiteredStores().filter(({ id }) => id === storeId);
    this.known.update((known) => [...known, ...listed]);
    this.mark(storeId, favorite);
    this.dataService
      .postWithParams(BOOKMARK_URL, { type: 'Store', contentId: storeId, favorite })
      .subscribe({ error: () => this.mark(storeId, !favorite) })
      .add(() => this.sending.delete(storeId));
  }

  private mark(storeId: number, favorite: boolean): void {
    this.tapped[storeId] = favorite;
    this.saveStoreService.setStoreFavorite(storeId, favorite);
  }
}
