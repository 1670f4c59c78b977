import { Component, Directive, Signal, input } from '@angular/core';
import { edition } from '../../../../core/config/edition';
import { queuePromotedItem } from '../../../../core/platform/promoted-item';
import type { AdRecord } from '../../../../ui/services/ad-rules';
import { screenParts } from '../../../../ui/widgets/screen-parts';
import { BaseOrderingWidget } from './base-ordering-widget';
import { NewsPromoItemComponent } from './news-promo-item.component';
import { ScrollRowComponent } from './scroll-row.component';
import { SectionHeaderComponent } from './section-header.component';

const imports = [NewsPromoItemComponent, ScrollRowComponent, SectionHeaderComponent, screenParts];

/** A row of ads under a heading. One that promotes an item offers it on the menu. */
@Directive()
abstract class BaseAdRow extends BaseOrderingWidget {
  readonly isMobile = input(false);

  protected abstract readonly list: Signal<AdRecord[]>;
  protected abstract readonly titleKey: string;
  /** Which list "View All" opens. */
  protected abstract readonly type: string;
  protected readonly hasArrows: boolean = false;

  viewAll(): void {
    const path = `crm/brand/${this.context.brandId}/news`;
    this.routingService.navigateModal(path, { type: this.type }, { queryParams: { back: true } });
  }

  adClicked(ad: AdRecord): void {
    const { promotionId } = ad;
    if (promotionId)
      return this.startOrdering(() => queuePromotedItem(this.deepLinkService, promotionId, true));
    this.openAd(ad);
  }

  /** Only reading: the guest's cart stays in the bar. */
  protected openAd(ad: AdRecord): void {
    this.routingService.navigateModal('directory/ad', { ad });
  }
}

@Component({ selector: 'app-news', imports, templateUrl: './ad-row.html' })
export class NewsComponent extends BaseAdRow {
  readonly newsData = input<AdRecord[]>([]);

  protected readonly list = this.newsData;
  protected readonly titleKey = 'home.brand-page.news';
  protected readonly type = 'news';
}

@Component({ selector: 'app-promos', imports, templateUrl: './ad-row.html' })
export class PromosComponent extends BaseAdRow {
  readonly promoData = input<AdRecord[]>([]);

  protected readonly list = this.promoData;
  protected readonly titleKey = 'home.brand-page.promos';
  protected readonly type = 'promos';
  protected override readonly hasArrows =
    !!edition.qxPhBrandId && this.context.brandId === edition.qxPhBrandId;
}

@Component({ selector: 'app-best-seller', imports, templateUrl: './ad-row.html' })
export class BestSellerComponent extends BaseAdRow {
  readonly bestSellerData = input<AdRecord[]>([]);

  protected readonly list = this.bestSellerData;
  protected readonly titleKey = 'home.brand-page.best-seller';
  protected readonly type = 'best-sellers';

  /** A best seller has no page of its own. */
  protected override openAd(): void {
    this.leaveChoice();
  }
}
