import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ThrottleClickDirective } from '../../ui/behaviours/throttle-click.directive';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import type { AdRecord } from '../../ui/services/ad-rules';
import { BannerCarouselComponent } from '../../ui/widgets/lists/banner-carousel.component';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';

export const NEWS_TRIGGER = 'crm-home-news';

const newsContent = {
  load: () => import('../../crm/home/member/news-content.component').then((m) => m.NewsContentComponent),
};

/** The pictures of the news: none, one, or a carousel. Each opens its story. */
@Component({
  selector: 'app-pellquist-news',
  imports: [
    BannerCarouselComponent,
    ImgComponent,
    LocaleStringPipe,
    NgTemplateOutlet,
    ThrottleClickDirective,
  ],
  host: { class: 'mx-auto block max-w-120 overflow-hidden rounded-lg' },
  template: `
    @if (ads().length) {
      @defer (when ads().length > 1) {
        <app-banner-carousel [banners]="ads()" [slide]="slide" [delay]="5000" />
      } @placeholder {
        <div><ng-container *ngTemplateOutlet="slide; context: { $implicit: ads()[0] }" /></div>
      }
    }

    <ng-template #slide let-ad>
      <button
        type="button"
        class="block w-full -outline-offset-2"
        [attr.aria-label]="ad | i18n: context.userLang"
        (throttleClick)="handleNewsClick(ad)"
      >
        <app-img
          background="var(--sunken)"
          [src]="ads().length > 1 ? ad.images?.default?.source : null"
          [content]="ad"
          [locale]="context.userLang"
          [ratio]="4 / 3"
          [pw]="1000"
        />
      </button>
    </ng-template>
  `,
})
export class PellquistNewsComponent {
  readonly ads = input.required<readonly AdRecord[]>();

  protected readonly context = inject(MemberContext);
  private readonly dialogService = inject(DialogService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly router = inject(Router);

  protected handleNewsClick(ad: AdRecord): void {
    // On a slow line the home stays in view for a while: the story would lie over what comes, and sell its dish twice.
    if (this.router.currentNavigation()) return;
    this.dialogService.openDialog(newsContent, ad, {
      panelClass: 'dialogs-news-panel',
      backdropClass: ['dialogs-backdrop', 'cdk-overlay-dark-backdrop'],
      ariaLabel: ad.name,
    });
    this.analyticsService.trackSelectAd(ad, NEWS_TRIGGER, this.ads().indexOf(ad));
  }
}
