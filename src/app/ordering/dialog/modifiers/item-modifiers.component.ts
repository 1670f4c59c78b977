/*
 * Draws one picker for each modifier group of the unit and passes the taps up unchanged, holding
 * no choice of its own. Section ids are the groups' positions counted from 0, so the third group
 * is `section-2`.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { Item } from '../../../model/items/item';
import { ModifierGroupComponent, type ModifierTap } from './modifier-group.component';

/** All modifier groups of one unit of a line, as lists. Its host gives it 16 px at the sides. */
@Component({
  selector: 'app-item-modifiers',
  imports: [ModifierGroupComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @for (group of item().mgroups; track $index) {
      <app-modifier-group
        kind="list"
        [id]="'section-' + $index"
        [item]="item()"
        [group]="group"
        [mdBuilder]="mdBuilder()"
        (itemClicked)="itemClicked.emit($event)"
        (minusClicked)="minusClicked.emit($event)"
      />
    }
  `,
})
export class ItemModifiersComponent {
  readonly item = input.required<Item>();
  readonly mdBuilder = input<ModifierBuilder>();
  /**
   * Carries the unit, its group and the modifier, as one output serves all groups.
   */
  readonly itemClicked = output<ModifierTap>();
  readonly minusClicked = output<ModifierTap>();
}
