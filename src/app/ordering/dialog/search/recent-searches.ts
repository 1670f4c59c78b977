import { signal } from '@angular/core';
import type { StorageService } from '../../../core/storage/storage.service';

/** What the guest has searched for in one store, oldest first. */
export class RecentSearches {
  readonly recentSearchKeywords = signal<string[]>([]);

  private readonly key: string;
  /** Changes wait for it: an earlier one would replace what is stored. */
  private readonly loaded: Promise<void>;

  constructor(
    private readonly storageService: Pick<StorageService, 'getStorage' | 'setStorage'>,
    storeId: string | number | null | undefined,
  ) {
    this.key = `${storeId}.recentSearch`;
    this.loaded = this.loadRecentSearch();
  }

  async saveRecentSearch(keyword: string): Promise<void> {
    await this.loaded;
    if (keyword && !this.recentSearchKeywords().includes(keyword))
      await this.store([...this.recentSearchKeywords(), keyword]);
  }

  async clearAllRecentSearchItems(): Promise<void> {
    await this.loaded;
    await this.store([]);
  }

  private async loadRecentSearch(): Promise<void> {
    const stored = await this.storageService.getStorage(this.key).catch(() => null);
    if (Array.isArray(stored))
      this.recentSearchKeywords.set(stored.filter((each) => typeof each === 'string'));
  }

  private async store(keywords: string[]): Promise<void> {
    this.recentSearchKeywords.set(keywords);
    await this.storageService.setStorage(this.key, keywords);
  }
}
