import type { Plain } from '../../core/context/plain';
import type { Ad } from '../../model/store/store-records';
import { clockText } from '../../model/time-texts';
import { weekOf } from '../../model/store/opening-hours';

/** An ad as the context document gives it. */
export type AdRecord = Omit<Plain<Ad>, 'class' | 'name18n'>;

/** What the caller wants to see of a placement's ads. */
export interface AdFilterOptions {
  /** Leaves out ads that were seen as often as their frequency allows. */
  checkFreq?: boolean;
  /** Keeps either the ads of brand pages or the others, as `isBrandOnly` says. */
  checkBrandOnly?: boolean;
  isBrandOnly?: boolean;
  /** Keeps only ads with a banner picture. */
  checkBanner?: boolean;
  /** The current order mode when empty. */
  orderMode?: string;
  /** The store whose menu is open: the page may have been loaded for another one, or for none. */
  menuStoreId?: number | string | null;
  /** Ads for members or guests show only when this is given. */
  isSignIn?: boolean;
}

/** Where and when an ad would be shown. */
export interface AdSurroundings {
  now: Date;
  mode?: string | null;
  storeId?: number | string;
  device: string;
  containers: (string | undefined)[];
  isSeen: (ad: AdRecord) => boolean;
}

export function canShowAd(
  ad: AdRecord,
  trigger: string,
  options: AdFilterOptions,
  where: AdSurroundings,
): boolean {
  return (
    isInTimeWindow(ad, where.now) &&
    !(options.checkFreq && where.isSeen(ad)) &&
    !(options.checkBrandOnly && !!ad.brandOnly !== !!options.isBrandOnly) &&
    !!ad.trigger?.includes(trigger) &&
    !(options.checkBanner && !ad.images?.['banner']) &&
    admits(ad.modes, [where.mode]) &&
    admits(ad.users, [userKind(options.isSignIn)]) &&
    (!where.storeId || admits(ad.storeIds?.map(String), [String(where.storeId)])) &&
    admits(ad.devices, [where.device]) &&
    admits(ad.containers, where.containers)
  );
}

/** By priority; within one priority the featured ads first, then the latest campaigns. */
export function compareAds(a: AdRecord, b: AdRecord): number {
  return (
    (b.priority ?? 0) - (a.priority ?? 0) ||
    Number(!!b.featured) - Number(!!a.featured) ||
    Number((b.start ?? '') > (a.start ?? '')) - Number((b.start ?? '') < (a.start ?? ''))
  );
}

/** An empty list admits everything. */
function admits(list: string[] | undefined, values: (string | null | undefined)[]): boolean {
  return !list?.length || values.some((value) => !!value && list.includes(value));
}

function userKind(isSignIn: boolean | undefined): string | undefined {
  if (typeof isSignIn !== 'boolean') return undefined;
  return isSignIn ? 'member' : 'guest';
}

/** Compares clock texts, so a window that ends after midnight never matches. */
function isInTimeWindow({ openings }: AdRecord, now: Date): boolean {
  if (!openings || openings.always) return true;
  const { startTime, endTime } = weekOf(openings)[now.getDay()] ?? {};
  if (!startTime || !endTime) return false;
  const clock = clockText(now);
  return startTime <= clock && clock <= endTime;
}
