import { Component, DestroyRef, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DirectoryContext } from '../../../core/context/directory-context';
import { loginAndReturn } from '../../../core/routing/login-path';
import { stampTotal } from '../../../model/member/stamps';
import { Crm } from '../../../model/store/store-records';
import { scrolledBy } from '../../../ui/behaviours/scroller';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import type { AdRecord } from '../../../ui/services/ad-rules';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { FooterComponent } from '../../../ui/widgets/footer/footer.component';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { orderingPlace } from '../../shell/ordering-place';
import { AdPanelsComponent, type HomeAds } from './ad-panels.component';
import { CrmCompleteProfileBannerComponent } from './complete-profile-banner.component';
import { groupFirstLogin } from './group-first-login';
import { HeaderPromoComponent } from './header-promo.component';
import { HomeVisit } from './home-visit';
import { MemberCardComponent } from './member-card.component';
import { MemberRefresh } from './member-refresh';
import { type Tile, TilesComponent } from './tiles.component';

const MODES = ['takeaway', 'dinein', 'delivery', 'web'];
const BACK = { back: true };

/** The landing page of the member side: an invitation for a guest, the card for a member, and the programme's ads. */
@Component({
  selector: 'app-home-page',
  imports: [
    AdPanelsComponent,
    AppContainerLayoutComponent,
    AppNavBarComponent,
    CrmCompleteProfileBannerComponent,
    FooterComponent,
    HeaderPromoComponent,
    MemberCardComponent,
    SafeHtmlPipe,
    TilesComponent,
    screenParts,
  ],
  host: { class: 'block h-full bg-page' },
  templateUrl: './crm-home-page.component.html',
})
export class CrmHomePageComponent extends BaseCrmPage implements OnInit {
  protected ads: HomeAds = { crmBanners: [], crmPromos: [], crmads: [], crmNews: [], crmNewsList: [] };
  protected stampsCollected = 0;
  protected isScroll = false;
  protected isCloseMember = false;
  protected readonly pointIconUrl =
    Crm.getPointIcon(this.context.crm as Crm | undefined) || 'assets/images/icon_pt.svg';

  private brandModes: string[] = [];
  private readonly refresh = new MemberRefresh();
  private readonly destroyRef = inject(DestroyRef);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly visit = new HomeVisit();

  protected get tiles(): Tile[] {
    const { routingService } = this;
    const isMember = this.context.isMember();
    const tile = (title: string, picture: string, open: () => void, isShown: boolean) =>
      isShown ? [{ title, picture: `assets/images/img-${picture}-btn.png`, open }] : [];
    return [
      tile('crm.home-page.order-now', 'order', () => this.goOrdering(), this.isShowOrdering()),
      tile(
        'crm.home-page.order-history',
        'order-history',
        () => this.goOrderHistory(),
        this.isShowOrdering(),
      ),
      tile('crm.home-page.news', 'news', () => this.goNews(), this.crmHasFeature('news')),
      tile(
        'crm.home-page.reward',
        'reward',
        () => routingService.goReward(BACK),
        isMember && this.brandHasFeature('reward'),
      ),
      tile(
        'crm.home-page.stamps',
        'stamps',
        () => routingService.goStampPage(BACK),
        isMember && this.crmHasFeature('stampcard'),
      ),
      tile('crm.home-page.queue', 'queue', () => this.goQueuePage(), this.brandHasFeature('queuing')),
    ].flat();
  }

  override ngOnInit(): void {
    super.ngOnInit();
    if (!this.brand) return;
    const modes = this.brand.modes;
    const atTable = this.navParams.get('mode') === 'byod' && modes?.includes('byod');
    this.brandModes = [...this.coreRoutingService.filterModes(modes, MODES), ...(atTable ? ['byod'] : [])];
    this.followMember();
    this.calculateStamp();
    this.getMember();
    this.visit.keepInstallOffer();
    this.showAds();
  }

  override goOrdering(): void {
    const { navParams } = this;
    this.coreRoutingService.orderNowHandle({
      ...this.place(),
      ...orderingPlace(this.directoryContext, navParams),
      storeMode: !!navParams.get('storeId') && !navParams.get('brandId'),
      courtMode: !!navParams.get('courtId'),
    });
  }

  protected isShowHeaderPromo(): boolean {
    return !this.settingManager.get('crm.hideCrmHomeRegHint', false);
  }

  protected brandHasFeature(name: string): boolean {
    return !!this.brand?.features?.includes(name);
  }

  protected onScroll(event: Event): void {
    this.isScroll = scrolledBy(event).scrollTop !== 0;
  }

  protected memberInfoClick(): void {
    this.isCloseMember = !this.isCloseMember;
  }

  protected goLogin(): void {
    loginAndReturn(this.coreRoutingService, groupFirstLogin(this.context), this.router.url);
  }

  protected goNews(): void {
    this.routingService.goNews(BACK);
  }

  protected popupImg(ad: AdRecord): void {
    if (Object.keys(ad.images ?? {}).length) this.coreRoutingService.navigateModal('directory/ad', { ad });
  }

  private goOrderHistory(): void {
    this.coreRoutingService.orderHistoryClicked(this.place());
  }

  private goQueuePage(): void {
    this.coreRoutingService.navigateModal(
      'directory/queue',
      {},
      { queryParams: { brandId: this.context.brandId } },
    );
  }

  private place() {
    const [storeId, mode, key, spot, brandId] = ['storeId', 'mode', 'key', 'spot', 'brandId'].map((name) =>
      this.navParams.get(name),
    );
    return { storeId, mode, key, spot, brandId: brandId ?? this.context.brandId };
  }

  /** Ordering at the table needs a table. */
  private isShowOrdering(): boolean {
    return (
      this.brandHasFeature('byod') &&
      !this.settingManager.get('hideOrderingInCrm', false) &&
      this.brandModes.some((mode) => mode !== 'byod' || this.navParams.get('spot'))
    );
  }

  private followMember(): void {
    const lastestCouponOnTop = this.settingManager.get('crm.lastestCouponOnTop', false);
    let wasMember = this.context.isMember();
    this.context
      .listen('member')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((member) => {
        this.member = member;
        if (member && !this.memberContextManager.isRefreshing) this.refresh.fetchRewards(lastestCouponOnTop);
        const isMember = this.context.isMember();
        if (!isMember) this.stampsCollected = 0;
        // The answer of a login lacks the stamp cards.
        else if (!wasMember) this.getMember();
        wasMember = isMember;
      });
  }

  private getMember(): void {
    if (this.member) this.refresh.getMember(this.crmHasFeature('stampcard'), () => this.calculateStamp());
  }

  private calculateStamp(): void {
    const cards = this.context.membership?.stampCards;
    if (this.member && cards && this.crmHasFeature('stampcard'))
      this.stampsCollected = stampTotal(cards, this.settingManager.get('showLifetimeStamps', false));
  }

  private showAds(): void {
    const { visit } = this;
    this.ads = {
      crmBanners: visit.adsOf('crm-home-banner'),
      crmPromos: visit.adsOf('crm-home-promote'),
      crmads: visit.adsOf('crm-home-slider'),
      crmNews: visit.adsOf('crm-home-news'),
      crmNewsList: visit.adsOf('crm-home-news-list'),
    };
    visit.showPopup();
  }
}
