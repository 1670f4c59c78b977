import { Component, type OnInit } from '@angular/core';
import { MatRipple } from '@angular/material/core';
import { PlainTextPipe } from '../../crm/rewards/plain-text.pipe';
import { DateLocalePipe } from '../../ui/formatters/date-locale.pipe';
import type { AdRecord } from '../../ui/services/ad-rules';
import { BrandHomePage } from '../home/brand-home-page';
import { homeParts } from '../home/home-parts';

/** The route data by which a brand varies this page. */
export interface StandardHomeLook {
  /** In place of arrows. */
  bannerDots?: boolean;
  /** The heading stands even without news. */
  newsAlways?: boolean;
  /** A line between a card's text and picture, in place of the arrow. */
  newsDivider?: boolean;
}

/** Invitation or greeting, two carousels and the news. */
@Component({
  selector: 'app-home-page',
  imports: [DateLocalePipe, MatRipple, PlainTextPipe, homeParts],
  host: { class: 'ui-page bg-page' },
  templateUrl: './standard-home-page.component.html',
})
export default class StandardHomePageComponent extends BrandHomePage implements OnInit {
  protected readonly look: StandardHomeLook = this.route.snapshot.data;
  protected homeBanner: AdRecord[] = [];
  protected homeSwiper: AdRecord[] = [];
  protected homeNews: AdRecord[] = [];

  override ngOnInit(): void {
    super.ngOnInit();
    this.homeBanner = this.adsOf('app-home-banner');
    this.homeSwiper = this.adsOf('app-home-slider');
    this.homeNews = this.adsOf('app-home-news-list');
  }
}
