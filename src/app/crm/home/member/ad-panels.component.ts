import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { MemberContext } from '../../../core/context/member-context';
import { PlatformService } from '../../../core/platform/platform.service';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import type { AdRecord } from '../../../ui/services/ad-rules';
import { BannerCarouselComponent } from '../../../ui/widgets/lists/banner-carousel.component';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';
import { BreakSentencePipe } from '../../shell/break-sentence.pipe';
import { SectionHeaderComponent } from '../web/widgets/section-header.component';

export type HomeAds = Record<'crmBanners' | 'crmPromos' | 'crmads' | 'crmNews' | 'crmNewsList', AdRecord[]>;

/** The member home's banner, promotions and news. Its content stands between the banner and the rest. */
@Component({
  selector: 'app-ad-panels',
  imports: [
    BannerCarouselComponent,
    BreakSentencePipe,
    ImgComponent,
    LocaleStringPipe,
    NgTemplateOutlet,
    SectionHeaderComponent,
    TranslatePipe,
  ],
  host: { class: 'block' },
  templateUrl: './ad-panels.component.html',
})
export class AdPanelsComponent {
  readonly ads = input.required<HomeAds>();

  readonly picked = output<AdRecord>();
  readonly viewAll = output();

  protected readonly context = inject(MemberContext);
  private readonly platformService = inject(PlatformService);

  protected get promosInView(): number {
    if (this.platformService.isMobile()) return 2.5;
    return this.platformService.isTablet() ? 4.5 : 5.5;
  }

  protected dateOf({ start }: AdRecord): string {
    return start ? dayjs(start).format('YYYY/MM/DD') : '';
  }
}
