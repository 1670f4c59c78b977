import { ItemPricePipe } from '../../../ui/formatters/item-price.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { NutriGradeComponent } from '../../menu/nutri-grade/nutri-grade.component';

/** What the dialogs show a dish and its choices with. */
export const dishParts = [ItemPricePipe, NutriGradeComponent, screenParts];
