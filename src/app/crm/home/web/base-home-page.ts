import {
  AfterViewInit,
  DestroyRef,
  Directive,
  ElementRef,
  NgZone,
  afterNextRender,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart } from '@angular/router';
import { filter, takeUntil, timer } from 'rxjs';
import { MemberContext } from '../../../core/context/member-context';
import { LateCode } from '../../../core/platform/late-code';
import { LazyLoadService } from '../../../core/routing/lazy-load.service';
import { sharedLoginPath } from '../../../core/routing/login-path';
import type { Store } from '../../../model/store/store';
import type { Ad } from '../../../model/store/store-records';
import { scrolledBy } from '../../../ui/behaviours/scroller';
import type { AdFilterOptions, AdRecord } from '../../../ui/services/ad-rules';
import { AppLinkService } from '../../../ui/services/app-link.service';
import { paymentIcon, paymentIconName } from '../../../ui/widgets/footer/payment-icons';
import { BaseHomeComponent } from './base-home-component';

const BEFORE_ADS = 300;
const BEFORE_RESTORE = 1000;
const LOGO_SCROLL = 160;
/** An order page, or a choice of mode, store or room. */
const ORDERING =
  /^\/order\/|\/directory\b|modal:(directory|popup)\/(brand|court|group|store|hotel-room-dining)/;

/** Base of the home pages: their ads, their pop-ups, and the way to the login. */
@Directive({ host: { class: 'block h-full bg-page' } })
export abstract class BaseHomePage extends BaseHomeComponent implements AfterViewInit {
  readonly appLinkService = inject(AppLinkService);

  ads: AdRecord[] = [];
  banners: AdRecord[] = [];
  promos: AdRecord[] = [];
  news: AdRecord[] = [];
  newsList: AdRecord[] = [];
  bestSellers: AdRecord[] = [];
  /** The ads have been sorted into the lists, even if there were none. */
  bannersLoaded = false;
  payments: string[] = [];
  /** The table takes no more orders. */
  blockedAccess = false;
  changeScrollLogo = false;

  protected readonly adsWaitForMenu: boolean = false;
  protected readonly destroyRef = inject(DestroyRef);
  protected readonly lateCode = inject(LateCode);
  protected readonly zone = inject(NgZone);
  protected readonly memberContext = inject(MemberContext);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loader = inject(LazyLoadService);
  private scrolled?: { column: Element; top: number };

  ngAfterViewInit(): void {
    if (this.adsWaitForMenu) return;
    timer(BEFORE_ADS)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.adsHandle());
  }

  /** The page is back in the document only once the root around it has been drawn anew. */
  ngOnAttach(): void {
    afterNextRender(
      () => {
        // The browser forgets how far a column was scrolled when it leaves the document.
        if (this.scrolled) this.scrolled.column.scrollTop = this.scrolled.top;
        this.zone.run(() => this.onReturn());
      },
      { injector: this.injector },
    );
  }

  onScroll(event: Event): void {
    const column = scrolledBy(event);
    if (!column.isConnected) return;
    this.scrolled = { column, top: column.scrollTop };
    this.changeScrollLogo = column.scrollTop >= LOGO_SCROLL;
  }

  /** The store's clock and hours decide on the pop-ups. */
  adsHandle(store?: Store): void {
    const orderMode = this.navParams.get('mode');
    const atStore = !!this.navParams.get('storeId');
    const common: AdFilterOptions = {
      orderMode,
      isSignIn: this.isLoggedIn(),
      menuStoreId: store?.id,
      ...(atStore && { checkBrandOnly: true, isBrandOnly: false }),
    };
    const adsOf = (trigger: string, more: AdFilterOptions = {}) =>
      this.adService.filterAds(this.context.ads, trigger, { ...common, ...more });

    const popups = adsOf('home-popup', { checkFreq: atStore });
    this.banners = adsOf('home-banner', { checkBanner: true });
    this.promos = adsOf('home-promote');
    this.ads = adsOf('home-slider');
    this.news = adsOf('home-news');
    this.newsList = adsOf('home-news-list');
    this.bestSellers = adsOf('best-sellers');
    this.bannersLoaded = true;

    if (popups.length) this.withOrdering(() => this.openPopups(popups, store, orderMode === 'takeaway'));
    if (this.isOnTop() && this.appLinkService.checkShouldPopupAppLink()) this.appLinkService.promptAppLink();
  }

  getAdvertisement(adsData: AdRecord[]): void {
    this.routingService.navigateModal(
      'directory/popup',
      { adsData },
      { queryParams: { advertisement: true } },
    );
  }

  getDeviceConfig(key: string): unknown {
    return this.context.getDeviceConfig(key) ?? null;
  }

  isShowHeaderPromo(): boolean {
    return !this.settingManager.get('hideHomeRegHint', false);
  }

  getPaymentIcon(method: string): string {
    return paymentIconName(method);
  }

  getPaymentIconWithPath(method: string): string {
    return this.getPaymentIcon(method) && paymentIcon(method);
  }

  loginClicked(): void {
    this.routingService.navigateModal(sharedLoginPath(this.context));
  }

  protected onReturn(): void {}

  canLogin(): boolean {
    return this.memberContext.canLogin();
  }

  protected hasFeaturedItems(): boolean {
    return !!(this.context as { featuredItems?: unknown[] }).featuredItems?.length;
  }

  /** Best sellers alone make no column. */
  protected hasAdContent(): boolean {
    return [this.banners, this.promos, this.ads, this.news, this.newsList].some(({ length }) => length);
  }

  /** A page that is kept for the way back lives on outside the document. */
  protected isInView(): boolean {
    return this.host.isConnected;
  }

  /** In view, and nothing lies over it or is about to. */
  protected isOnTop(): boolean {
    const coming = this.router.currentNavigation()?.extractedUrl.toString();
    const url = coming ?? this.router.url;
    return this.isInView() && this.routingService.isHome(url) && !this.routingService.isAux(url);
  }

  /** Goes on once the ordering code is there, however long the line is down. */
  protected withOrdering(then?: () => void): void {
    void this.lateCode
      .keepTrying(() => this.loader.lazyLoad('byod'))
      .then(() => this.homeService.lazyload(() => this.destroyRef.destroyed || then?.()));
  }

  protected withDirectory(then: () => void): void {
    void this.lateCode
      .keepTrying(() => this.loader.lazyLoad('directory'))
      .then(() => this.homeService.lazyloadCourt(() => this.destroyRef.destroyed || then()));
  }

  /** Brings the last visit's choice back; not under the hands of a guest who is making a new one. */
  protected restoreDirectoryLater(): void {
    const startsOrdering = this.router.events.pipe(
      filter((event) => event instanceof NavigationStart && ORDERING.test(event.url)),
    );
    timer(BEFORE_RESTORE)
      .pipe(takeUntil(startsOrdering), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        const directory = this.directoryContext;
        if (ORDERING.test(this.router.url)) return;
        directory.restoreFromStorage();
      });
  }

  private openPopups(popups: AdRecord[], store: Store | undefined, takeaway: boolean): void {
    // A brand's page has no store: the brand's holidays count there.
    const place = (store ?? this.context.store ?? { brand: this.context.brand }) as Store;
    const open = popups.filter((ad) =>
      this.homeService.menuManager?.isAvailableAd(place, ad as Ad, takeaway),
    );
    if (open.length && this.isOnTop()) this.getAdvertisement(open);
  }
}
