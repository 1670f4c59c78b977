import { NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { BaseView } from '../../../ui/bases/base-view';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { BannerCarouselComponent } from '../../../ui/widgets/lists/banner-carousel.component';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';
import { OrderAds } from './order-ads';

/** The pictures above an order. */
@Component({
  selector: 'app-order-banners',
  imports: [BannerCarouselComponent, ImgComponent, LocaleStringPipe, NgTemplateOutlet],
  host: { class: 'block overflow-hidden rounded-lg' },
  template: `
    <ng-template #slide let-ad>
      <button
        type="button"
        class="block w-full -outline-offset-2"
        [disabled]="!ads.linkOf(ad)"
        [attr.aria-label]="ad | i18n: context.userLang"
        (click)="ads.clickBanner(ad)"
      >
        <app-img constrain="contain" [content]="ad" [locale]="context.userLang" [pw]="1170" [ratio]="2.925" />
      </button>
    </ng-template>
    @defer (when ads.adsBanners.length > 1) {
      <app-banner-carousel [banners]="ads.adsBanners" [delay]="delay" [slide]="slide" />
    } @placeholder {
      <ng-container *ngTemplateOutlet="slide; context: { $implicit: ads.adsBanners[0] }" />
    }
  `,
})
export class OrderBannersComponent extends BaseView {
  protected readonly ads = inject(OrderAds);
  protected readonly delay = this.settingManager.get('popUpADsRotateDelayTime', 4000);
}
