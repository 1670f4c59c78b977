import { TranslatePipe } from '@ngx-translate/core';
import { ThrottleClickDirective } from '../behaviours/throttle-click.directive';
import { LocaleStringPipe } from '../formatters/locale-string.pipe';
import { PriceDisplayPipe } from '../formatters/price-display.pipe';
import { IconButtonComponent } from './controls/icon-button.component';
import { SubBarComponent } from './frame/sub-bar.component';
import { IconComponent } from './pictures/icon.component';
import { ImgComponent } from './pictures/img.component';
import { StateComponent } from './status/state.component';

/** What nearly every screen shows its texts, pictures and buttons with. */
export const screenParts = [
  IconButtonComponent,
  IconComponent,
  ImgComponent,
  LocaleStringPipe,
  PriceDisplayPipe,
  StateComponent,
  SubBarComponent,
  ThrottleClickDirective,
  TranslatePipe,
];
