import { SafeHtmlPipe } from '../../ui/formatters/safe-html.pipe';
import { screenParts } from '../../ui/widgets/screen-parts';
import { AdCarouselComponent } from './ad-carousel.component';
import { HomeHeaderComponent } from './home-header.component';

/** What the brands' home pages are made of. */
export const homeParts = [AdCarouselComponent, HomeHeaderComponent, SafeHtmlPipe, screenParts];
