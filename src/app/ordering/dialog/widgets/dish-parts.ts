import { TranslatePipe } from '@ngx-translate/core';
import { ItemPricePipe } from '../../../ui/formatters/item-price.pipe';
import { NutriGradeComponent } from '../../menu/nutri-grade/nutri-grade.component';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { PriceDisplayPipe } from '../../../ui/formatters/price-display.pipe';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';

/** What the dialogs show a dish and its choices with. */
export const dishParts = [
  IconComponent,
  ImgComponent,
  ItemPricePipe,
  LocaleStringPipe,
  NutriGradeComponent,
  PriceDisplayPipe,
  TranslatePipe,
];
