import { Injectable, inject } from '@angular/core';
import { SettingManager } from '../core/config/setting-manager';
import { AppContext } from '../core/context/app-context';
import { BaseContext } from '../core/context/base-context';
import type { Store } from '../model/store/store';

export interface VisitedStore {
  /** Only what names and places the store. */
  store: Partial<Store>;
  timestamp: number;
}

const KEPT_FIELDS = /id|name|location|modes/;

/** Remembers the store whose menu the guest opened last, so that the directory can offer it again. */
@Injectable({ providedIn: 'root' })
export class LastVisitedStoreContext extends BaseContext {
  /** At most one. */
  lastVisitedStores: VisitedStore[] = [];

  private readonly appContext = inject(AppContext);
  private readonly settingManager = inject(SettingManager);

  constructor() {
    super();
    this.restore(() => this.next('lastVisitedStore', this.lastVisitedStores));
  }

  isShowLastVisitedStoreDirectory(): boolean {
    return this.settingManager.get('showLastVisitedStoreDirectory', false);
  }

  recordLastVisitStore(store: Store): void {
    if (!this.isShowLastVisitedStoreDirectory()) return;
    const fields = Object.entries(store).filter(([field]) => KEPT_FIELDS.test(field));
    this.lastVisitedStores = [{ store: Object.fromEntries(fields), timestamp: Date.now() }];
    this.save();
  }

  /** A copy: saving stamps it. */
  override makeSaveData(): object {
    return [...this.lastVisitedStores];
  }

  override restoreSavedData(record: object): void {
    // The first visit of a run is recorded before the stored one has been read.
    if (Array.isArray(record) && !this.lastVisitedStores.length)
      this.lastVisitedStores = (record as VisitedStore[]).filter((entry) => entry?.store).slice(0, 1);
  }

  protected override makeContextId(): string | null {
    const { groupId, courtId, brandId } = this.appContext;
    if (!groupId) return null;
    return `type=lastVisitedStore&groupId=${groupId}${courtId ? `&courtId=${courtId}` : `&brandId=${brandId}`}`;
  }
}
