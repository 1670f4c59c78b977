import { Component, DestroyRef, Injectable, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { edition } from '../../core/config/edition';
import { DINE_IN, DirectoryContext } from '../../core/context/directory-context';
import { Places } from '../../core/context/places';
import { CrmCompleteProfileBannerComponent } from '../../crm/home/member/complete-profile-banner.component';
import { groupFirstLogin } from '../../crm/home/member/group-first-login';
import { HomeVisit } from '../../crm/home/member/home-visit';
import { MemberRefresh } from '../../crm/home/member/member-refresh';
import { type Tile, TilesComponent } from '../../crm/home/member/tiles.component';
import { RewardItemComponent } from '../../crm/rewards/reward-item.component';
import { BaseCrmPage } from '../../crm/shell/base-crm-page';
import { stampProgress } from '../../model/member/stamps';
import type { MenuPlace } from '../../model/store/directory-state';
import type { AdRecord } from '../../ui/services/ad-rules';
import { AppContainerLayoutComponent } from '../../ui/widgets/frame/app-container-layout.component';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { screenParts } from '../../ui/widgets/screen-parts';
import { type LinkPlace, placeOfLink } from '../crm/link-place';
import { PellquistMemberCardComponent } from './member-card.component';
import { NEWS_TRIGGER, PellquistNewsComponent } from './news.component';
import { OrderStart } from './order-start';
import { RewardSplit } from './reward-split';
import { StoreStep } from './store-step';

const BACK = { back: true };

/** Outlives the page, which a modal makes anew on the way back from the login. */
@Injectable({ providedIn: 'root' })
class Referral {
  hasOpenedLogin = false;
}

/** On the way back from its menu or an order, the address doesn't name the table where the guest sits. */
function withTable(link: LinkPlace, { storeId, mode, spot, query }: MenuPlace): LinkPlace {
  const isThere =
    !!spot && !link.spot && `${link.storeId ?? storeId}` === `${storeId}` && (link.mode ?? mode) === mode;
  return isThere ? ({ ...link, storeId, mode, spot, key: query?.['key'] } as LinkPlace) : link;
}

/** The member home of a quick-service brand: the store, the card, the ways to order, news and the member's offers. */
@Component({
  selector: 'app-home-page',
  imports: [
    AppContainerLayoutComponent,
    AppNavBarComponent,
    CrmCompleteProfileBannerComponent,
    PellquistMemberCardComponent,
    PellquistNewsComponent,
    RewardItemComponent,
    TilesComponent,
    screenParts,
  ],
  host: { class: 'block h-full bg-page', '[class.pellquist]': 'isPellquist' },
  templateUrl: './pellquist-home-page.component.html',
})
export default class PellquistHomePageComponent extends BaseCrmPage implements OnInit {
  protected readonly isPellquist = Number(this.coreContext.brandId) === edition.pellquistBrandId;
  protected readonly place = withTable(placeOfLink(this.navParams), inject(Places).menu);
  protected readonly isDinein = this.place.mode === DINE_IN;
  protected readonly showChangeStore =
    !this.platformService.isOnPremise() || this.settingManager.get('storeLevelDisplayStoreSelect', false);
  protected readonly orderStart = new OrderStart(this.place);
  protected readonly rewards = new RewardSplit((offer) => this.checkRewardDiscountMode(offer));
  protected crmNews: AdRecord[] = [];

  private readonly directoryContext = inject(DirectoryContext);
  private readonly referral = inject(Referral);
  private readonly destroyRef = inject(DestroyRef);
  private readonly storeStep = new StoreStep(this.place);
  private readonly refresh = new MemberRefresh();
  private readonly visit = new HomeVisit();

  protected get shownStore(): object | null | undefined {
    return this.directoryContext.lastChoice?.store ?? this.directoryContext.tempState.store;
  }

  protected get tiles(): Tile[] {
    const { routingService } = this;
    const tile = (name: string, picture: string, open: () => void, figure?: string): Tile => ({
      title: `modules.home.home-page.${name}`,
      open,
      figure,
      picture: `assets/images/img-${picture}-btn.png`,
    });
    const offers = String(this.rewards.activeRewards.length);
    const stamps = tile('stamps', 'stamps', () => routingService.goStampPage(BACK), this.calculateStamp());
    return [
      tile('order-now', 'order', () => this.orderStart.orderClicked()),
      tile('order-history', 'order-history', () => this.goByodHistoryPage()),
      tile('rewards', 'reward', () => routingService.goReward(BACK), offers),
      ...(this.crmHasFeature('stampcard') ? [stamps] : []),
      tile('news', 'news', () => routingService.goNews(BACK)),
      ...(this.crmHasFeature('inbox') ? [tile('inbox', 'inbox', () => this.goInbox())] : []),
    ];
  }

  override ngOnInit(): void {
    this.mode = this.place.mode ?? this.mode;
    const opensLogin = this.followReferral();
    if (this.place.brandId) this.directoryContext.fromHomeType = 'brand';
    if (!this.brand) return;
    this.storeStep.fetchStoreObjectByStoreId();
    this.followMember();
    this.getMember();
    this.visit.keepInstallOffer();
    this.crmNews = this.visit.adsOf(NEWS_TRIGGER);
    if (this.crmNews.length) this.analyticsService.trackViewAds(this.crmNews, NEWS_TRIGGER);
    // It would take the login's place.
    if (!opensLogin) this.visit.showPopup();
  }

  protected refreshClicked(): void {
    this.superloading(true);
    const close = () => this.superloading(false);
    this.getMember(() => {
      close();
      this.rewards.fetchRewards();
    }, close);
  }

  protected membershipClicked(): void {
    this.routingService.goMembership(BACK);
  }

  protected goByodHistoryPage(): void {
    const brandId = this.place.brandId ?? this.context.brandId;
    this.coreRoutingService.orderHistoryClicked({ ...this.place, brandId });
  }

  protected goLogin(): void {
    this.coreRoutingService.navigateModal(
      groupFirstLogin(this.context),
      {},
      { queryParams: { from: 'home' } },
    );
  }

  private goInbox(): void {
    const path = `crm/brand/${this.context.brandId}/inbox`;
    this.coreRoutingService.navigateModal(path, {}, { queryParams: BACK });
  }

  /** True when it opens the login. */
  private followReferral(): boolean {
    if (!this.navParams.get('referral') || this.context.isMember() || this.referral.hasOpenedLogin)
      return false;
    this.goLogin();
    return (this.referral.hasOpenedLogin = true);
  }

  private getMember(onSuccess?: () => void, onFailure?: () => void): void {
    if (this.member) this.refresh.getMember(this.crmHasFeature('stampcard'), onSuccess, onFailure);
    else onFailure?.();
  }

  private followMember(): void {
    let wasMember = this.context.isMember();
    this.context
      .listen('member')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((member) => {
        this.member = member;
        const isMember = this.context.isMember();
        if (!isMember) this.rewards.forget();
        else if (!this.memberContextManager.isRefreshing) this.rewards.fetchRewards();
        // The answer of a login lacks the stamp cards.
        if (isMember && !wasMember) this.getMember();
        wasMember = isMember;
      });
  }

  /** Collected over needed, on the cards that are still being filled. */
  private calculateStamp(): string {
    const cards = this.context.membership?.stampCards ?? [];
    const { stampsCollected, stampsNeeded } = stampProgress(cards);
    return `${stampsCollected}/${stampsNeeded}`;
  }
}
