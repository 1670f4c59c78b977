import { inject, Injectable, Injector } from '@angular/core';
import { OrderContext } from '../../core/context/order-context';
import { PlatformService } from '../../core/platform/platform.service';
import { getUserAgentContainer } from '../../core/platform/user-agent';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';
import { pageGlobal } from '../../model/page-global';
import { AdFilterOptions, AdRecord, canShowAd, compareAds } from './ad-rules';
import { asSeenMap, SeenMap } from './seen-map';

/** Chooses the ads of a placement and remembers which pop-ups the guest has seen. */
@Injectable({ providedIn: 'root' })
export class AdService {
  private readonly platformService = inject(PlatformService);
  private readonly injector = inject(Injector);
  private readonly seenByBrand = new Map<unknown, { once: SeenMap; session: SeenMap }>();

  /** The ads that may be shown now, here and to this guest, in their order. The given list stays as it is. */
  filterAds<T extends AdRecord>(
    ads: readonly T[] | null | undefined,
    trigger: string,
    options: AdFilterOptions = {},
  ): T[] {
    if (!ads?.length) return [];
    const where = {
      now: new Date(),
      // Asked for late: the order context comes to life with the ordering pages.
      mode: options.orderMode || this.injector.get(OrderContext).mode,
      storeId: options.menuStoreId ?? pageGlobal().context?.storeId,
      device: this.platformService.platform,
      containers: [getUserAgentContainer(), this.platformService.getContainer()],
      isSeen: (ad: AdRecord) => this.isSeen(ad),
    };
    return this.sortAds(ads.filter((ad) => canShowAd(ad, trigger, options, where)));
  }

  /** Sorts the given list itself. */
  sortAds<T extends AdRecord>(ads: T[]): T[] {
    return ads.sort(compareAds);
  }

  markAdsAsSeen(ads: readonly AdRecord[]): void {
    const seen = this.seenAds();
    for (const { id, frequency } of ads) {
      if (frequency === 'once' || frequency === 'session') seen[frequency][id] = true;
    }
    LocalStorageHelper.setLocal(storageKey('once'), seen.once);
    LocalStorageHelper.setSessionStorage(storageKey('session'), seen.session);
  }

  private isSeen({ id, frequency }: AdRecord): boolean {
    if (!frequency || frequency === 'always') return false;
    return !!this.seenAds()[frequency === 'session' ? 'session' : 'once'][id];
  }

  /** Each brand has its own marks, read when they are first needed. */
  private seenAds(): { once: SeenMap; session: SeenMap } {
    const brandId = pageGlobal().context?.brandId;
    let seen = this.seenByBrand.get(brandId);
    if (!seen) {
      seen = {
        once: asSeenMap(LocalStorageHelper.getLocal(storageKey('once'))),
        session: asSeenMap(LocalStorageHelper.getSessionStorage(storageKey('session'))),
      };
      this.seenByBrand.set(brandId, seen);
    }
    return seen;
  }
}

function storageKey(frequency: 'once' | 'session'): string {
  return `${pageGlobal().context?.brandId}-freq-${frequency}-ad`;
}
