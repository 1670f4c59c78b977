import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { RoutingService } from '../../core/routing/routing.service';
import type { Ad } from '../../model/store/store-records';
import { AdService } from '../../ui/services/ad.service';
import { BannerCarouselComponent } from '../../ui/widgets/lists/banner-carousel.component';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Ads above the page: in turn, or after a payment only the first. */
@Component({
  selector: 'app-popup-page',
  imports: [BannerCarouselComponent, NgTemplateOutlet, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'relative flex flex-col items-center justify-center gap-4 p-6' },
  template: `
    <div class="absolute inset-0" aria-hidden="true" (click)="close()"></div>
    <div
      class="relative overflow-hidden rounded-lg bg-surface shadow-float"
      [style.width]="'min(100%, 440px, min(70dvh, 560px) * ' + ratio + ')'"
    >
      @if (ads.length > 1) {
        <app-banner-carousel [banners]="ads" [slide]="slide" [delay]="delay" />
      } @else if (ads.length) {
        <ng-container *ngTemplateOutlet="slide; context: { $implicit: ads[0] }" />
      }
    </div>
    <button
      appIconButton="close"
      class="relative flex-none bg-surface shadow-float"
      label="ux.action.close"
      (click)="close()"
    ></button>

    <ng-template #slide let-ad>
      <app-img
        constrain="contain"
        fallback="name"
        [content]="ad"
        [ratio]="ratio"
        [pw]="1080"
        [locale]="context.userLang"
        [alt]="ad | i18n: context.userLang"
      />
    </ng-template>
  `,
})
export default class PopupPageComponent {
  protected readonly context = inject(AppContext);
  private readonly routingService = inject(RoutingService);
  private readonly adsData = this.routingService.getAuxInput<{ adsData?: Ad[] }>()?.adsData ?? [];

  protected readonly ads =
    inject(ActivatedRoute).snapshot.queryParams['paidPopup'] === 'true'
      ? this.adsData.slice(0, 1)
      : this.adsData.filter(({ images }) => !this.context.court || images?.['default']);
  protected readonly delay = inject(SettingManager).get('popUpADsRotateDelayTime', 2500);
  protected readonly ratio = ratioOf(this.ads[0]);

  constructor() {
    inject(AdService).markAdsAsSeen(this.adsData);
  }

  protected close(): void {
    this.routingService.navigateCloseAllModal();
  }
}

function ratioOf(ad: Ad | undefined): number {
  const { width, height } = (ad?.images?.['default'] ?? {}) as { width?: number; height?: number };
  return Number(width) / Number(height) || 1;
}
