import { TranslatePipe } from '@ngx-translate/core';
import { SafeHtmlPipe } from '../../ui/formatters/safe-html.pipe';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { IconComponent } from '../../ui/widgets/pictures/icon.component';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';
import { AdCarouselComponent } from './ad-carousel.component';
import { HomeHeaderComponent } from './home-header.component';

/** What the brands' home pages are made of. */
export const homeParts = [
  AdCarouselComponent,
  HomeHeaderComponent,
  IconComponent,
  ImgComponent,
  LocaleStringPipe,
  SafeHtmlPipe,
  TranslatePipe,
];
