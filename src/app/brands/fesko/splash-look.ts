import { patchUrl } from '../../core/config/picture-address';
import { plainLogo, themedLogo } from '../../crm/home/web/splash-pictures';
import type { AdRecord } from '../../ui/services/ad-rules';

type Place = object | null | undefined;

export interface SplashLook {
  logoUrl?: string;
  /** Behind the logo. */
  themeBgUrl?: string;
  /** Behind the whole panel. */
  themeBgUrlnonBrand?: string;
}

const WIDTH = 512;

export function courtLook(court: Place): SplashLook {
  return { logoUrl: plainLogo(court), themeBgUrl: welcome(court), themeBgUrlnonBrand: welcome(court) };
}

/** A store's pictures go before the brand's. With `ads`, the brand's own background comes from them alone. */
export function brandLook(brand: Place, store: Place, ads?: readonly AdRecord[]): SplashLook {
  const sized = (url?: string) => url && patchUrl(url, WIDTH);
  return {
    logoUrl: themedLogo(store) || themedLogo(brand),
    themeBgUrl: sized(ads ? firstBanner(ads)?.images?.['default']?.url : welcome(brand)),
    themeBgUrlnonBrand: sized(welcome(store) || welcome(brand)),
  };
}

function welcome(place: Place): string | undefined {
  return (place as { themes?: { byod?: { welcome?: { url?: string }[] } } } | undefined)?.themes?.byod
    ?.welcome?.[0]?.url;
}

function isBanner({ images, trigger }: AdRecord): boolean {
  return !!images?.['banner']?.url && !!trigger?.includes('home-banner');
}

/** A featured one, else the one that starts last. */
function firstBanner(ads: readonly AdRecord[]): AdRecord | undefined {
  const banners = ads.filter(isBanner);
  const startOf = ({ start }: AdRecord) => new Date(start ?? 0).getTime();
  return banners.find(({ featured }) => featured) ?? banners.sort((a, b) => startOf(b) - startOf(a))[0];
}
