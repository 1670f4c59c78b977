import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { Ad } from '../../../model/store/store-records';
import { BaseView } from '../../../ui/bases/base-view';
import { NavBarService } from '../../../ui/services/nav-bar.service';
import { redrawWithApp } from '../../../ui/services/redraw';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';
import { BannerCarouselComponent } from '../../../ui/widgets/lists/banner-carousel.component';

/** The brand's ads above the menu. */
@Component({
  selector: 'app-banner',
  imports: [BannerCarouselComponent, ImgComponent, NgTemplateOutlet],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // What it holds must not widen the menu.
  host: { class: 'block h-60 max-h-[165px] contain-inline-size' },
  template: `
    <ng-template #slide let-banner>
      <div class="swiper-item h-full">
        <app-img
          class="swiper-img block h-full"
          type="background"
          constrain="contain"
          imgName="banner"
          [attr.data-testid]="banners().length > 1 ? null : 'home-banner'"
          [content]="banner"
          [locale]="context.userLang"
          [pw]="pictureWidth(banner)"
        />
      </div>
    </ng-template>
    @if (banners().length > 1) {
      @defer (when navBarService.isPageDrawn()) {
        <app-banner-carousel [banners]="banners()" [slide]="slide" />
      } @placeholder {
        <ng-container [ngTemplateOutlet]="slide" [ngTemplateOutletContext]="{ $implicit: banners()[0] }" />
      }
    } @else {
      <ng-container [ngTemplateOutlet]="slide" [ngTemplateOutletContext]="{ $implicit: banners()[0] }" />
    }
  `,
})
export class BannerComponent extends BaseView {
  readonly banners = input<readonly Ad[]>([]);

  protected readonly navBarService = inject(NavBarService);

  constructor() {
    super();
    redrawWithApp();
  }

  protected pictureWidth(banner?: Ad): number {
    const { width } = (banner?.images?.['banner'] ?? {}) as { width?: number };
    return this.platformService.platformClasses === 'mobile' ? 500 : (width ?? 500);
  }
}
