import { Component, type OnInit, inject } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { AdRecord } from '../../ui/services/ad-rules';
import { QrCodeDisplayComponent } from '../../ui/widgets/qr/qr-code-display.component';
import { BrandHomePage } from '../home/brand-home-page';
import { homeParts } from '../home/home-parts';
import { MemberRequest } from '../home/member-request';

const commonTexts = {
  greeting: 'app.home-page.greetings',
  youHave: 'app.home-page.u-hv',
  points: 'app.home-page.points',
  welcome: 'app.home-page.welcome-msg',
  join: 'app.home-page.join-msg',
  joinNow: 'app.home-page.join-now-btn',
  trending: 'app.home-page.whats-trending',
};

/** The route data by which an edition varies this page. */
export interface TembalHomeLook {
  texts?: typeof commonTexts;
  refreshesMember?: boolean;
  showsPopup?: boolean;
  opensAds?: boolean;
}

/** The member's points or an invitation, and what is trending. */
@Component({
  selector: 'app-home-page',
  imports: [homeParts],
  host: { class: 'ui-page bg-page' },
  templateUrl: './tembal-home-page.component.html',
})
export default class TembalHomePageComponent extends BrandHomePage implements OnInit {
  protected readonly look: TembalHomeLook = this.route.snapshot.data;
  protected readonly texts = this.look.texts ?? commonTexts;
  protected readonly perViewFrom = { 320: 1.2, 640: 2, 960: 3.5, 1440: 4 };
  protected homeSwiper: AdRecord[] = [];

  private readonly bottomSheet = inject(MatBottomSheet);
  private readonly memberRequest = new MemberRequest();

  override ngOnInit(): void {
    super.ngOnInit();
    if (this.look.refreshesMember) this.memberRequest.refreshQuietly({ brandId: this.context.brand?.id });
    this.homeSwiper = this.adsOf('app-home-slider');
    if (this.look.showsPopup) this.displayPopup();
  }

  protected get avatarUrl(): string | undefined {
    return (this.memberContext.member as { avatarUrl?: string } | null)?.avatarUrl;
  }

  protected onLogin(): void {
    const { group, groupId } = this.context;
    if (group) this.openModal(`auth/login/group/${groupId}`);
    else this.goLogin();
  }

  protected onQrCode(): void {
    this.bottomSheet.open(QrCodeDisplayComponent, { ariaLabel: this.t.instant('crm.home-page.member-card') });
  }

  protected newsItemClick(ad: AdRecord): void {
    if (Object.keys(ad.images ?? {}).length) this.openAd(ad);
  }
}
