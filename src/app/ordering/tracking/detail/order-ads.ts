import { Injectable, inject } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import { KolvexSdk } from '../../../core/platform/kolvex-sdk';
import { PlatformService } from '../../../core/platform/platform.service';
import { RoutingService } from '../../../core/routing/routing.service';
import type { PlacedOrder } from '../../../model/order/placed-order';
import type { Ad } from '../../../model/store/store-records';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { AdService } from '../../../ui/services/ad.service';

/** The banners and the pop-up of an order's page. */
@Injectable()
export class OrderAds {
  adsBanners: Ad[] = [];

  private readonly adService = inject(AdService);
  private readonly context = inject(AppContext);
  private readonly memberContext = inject(MemberContext);
  private readonly platformService = inject(PlatformService);
  private readonly routingService = inject(RoutingService);
  private readonly names = new LocaleStringPipe();

  initAds(order: PlacedOrder): void {
    const banners = this.find('order-detail-banner', order);
    // A new list would start the carousel again.
    if (idsOf(banners) !== idsOf(this.adsBanners)) this.adsBanners = banners;
    const paidPopup = this.find('paid-popup', order);
    // Each update would pile one more on what is open.
    if (paidPopup.length && !this.routingService.isAux()) this.getAdvertisement(paidPopup);
  }

  linkOf(ad: Ad): string {
    const { links } = ad as { links?: { default?: object } };
    return this.names.transform(links?.default, this.context.userLang, 'url');
  }

  clickBanner(ad: Ad): void {
    const url = this.linkOf(ad);
    if (!url) return;
    if (this.platformService.isSDK()) void KolvexSdk.openExternalUrl({ url });
    else this.platformService.openExternalLink(url);
  }

  private getAdvertisement(adsData: Ad[]): void {
    this.routingService.navigateModal('directory/popup', { adsData }, { queryParams: { paidPopup: true } });
  }

  private find(trigger: string, order: PlacedOrder): Ad[] {
    const options = { isSignIn: this.memberContext.isSignedIn(), checkFreq: true, orderMode: order.type };
    const ads = this.adService.filterAds(this.context.ads as Ad[] | undefined, trigger, options);
    // Where the page's context names no store, the ads of all stores have passed.
    const stores = [order, ...(order.subs ?? [])].map(({ storeId }) => storeId);
    return ads.filter(
      ({ storeIds }) => !storeIds?.length || storeIds.some((id) => stores.includes(Number(id))),
    );
  }
}

const idsOf = (ads: Ad[]) => ads.map(({ id }) => id).join();
