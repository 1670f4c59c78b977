import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { BaseItemGroupListComponent } from './base-item-group-list';
import { ChoiceCountComponent } from './choice-count.component';
import { dishParts } from './dish-parts';
import { ModifierButtonComponent } from './modifier-button.component';

/** A set's group as tiles with pictures. */
@Component({
  selector: 'app-mg-item-grid',
  imports: [ChoiceCountComponent, ModifierButtonComponent, dishParts],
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
