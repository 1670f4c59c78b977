import { Injectable, signal } from '@angular/core';
import { BaseCrmService } from '../../core/context/base-crm.service';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';

/** By store id. A store that is no favourite any more stays in it. */
export type FavoriteMap = Record<string, boolean | undefined>;

/** The device's copy of the favourite stores, so that hearts show before the backend has answered. */
@Injectable({ providedIn: 'root' })
export class SavedStoreService extends BaseCrmService {
  private readonly favorites = signal<FavoriteMap>({});

  constructor() {
    super();
    this.load();
  }

  get storeFavoriteMap(): FavoriteMap {
    return this.favorites();
  }

  set storeFavoriteMap(map: FavoriteMap) {
    this.favorites.set(map);
  }

  load(): void {
    // Whoever comes next must not find them while the backend is out of reach.
    const isTheirs = LocalStorageHelper.getLocal(this.ownerKey) === this.owner;
    const stored = isTheirs && LocalStorageHelper.getLocal(this.key);
    const isMap = !!stored && typeof stored === 'object' && !Array.isArray(stored);
    this.storeFavoriteMap = isMap ? (stored as FavoriteMap) : {};
  }

  save(): void {
    LocalStorageHelper.setLocal(this.key, this.storeFavoriteMap);
    LocalStorageHelper.setLocal(this.ownerKey, this.owner);
  }

  setStoreFavorite(storeId: number, favourite: boolean): void {
    this.storeFavoriteMap = { ...this.storeFavoriteMap, [storeId]: favourite };
    this.save();
  }

  private get key(): string {
    return `saved-store.${this.context.brandId}`;
  }

  private get owner(): string {
    return `${this.context.member?.id}`;
  }

  private get ownerKey(): string {
    return `${this.key}.owner`;
  }
}
