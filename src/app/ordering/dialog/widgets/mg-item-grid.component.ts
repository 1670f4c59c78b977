import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { PriceDisplayPipe } from '../../../ui/formatters/price-display.pipe';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';
import { BaseItemGroupListComponent } from './base-item-group-list';
import { ChoiceCountComponent } from './choice-count.component';
import { ModifierButtonComponent } from './modifier-button.component';

/** A set's group as tiles with pictures. */
@Component({
  selector: 'app-mg-item-grid',
  imports: [
    ChoiceCountComponent,
    IconComponent,
    ImgComponent,
    LocaleStringPipe,
    ModifierButtonComponent,
    PriceDisplayPipe,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    class: 'mx-auto grid gap-2 py-2',
    '[class]': "cols() === 3 ? 'grid-cols-3 text-xs' : 'max-w-100 grid-cols-2 text-sm'",
  },
  templateUrl: './mg-item-grid.component.html',
})
export class MgItemGridComponent extends BaseItemGroupListComponent {
  readonly cols = input<2 | 3>(2);
}
