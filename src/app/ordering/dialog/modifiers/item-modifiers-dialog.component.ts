/*
 * Builds the set's line from the order item builder in its input, wraps it in a `ModifierBuilder`
 * and hands that to the base together with the units of the chosen item. Taps then change this
 * builder, and a confirmation ends in `buildAnswer`, which builds the choices into the line.
 */
import { ChangeDetectionStrategy, Component, OnInit } from '@angular/core';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { OrderItemBuilder } from '../../../engine/order/order-item-builder';
import type { Item } from '../../../model/items/item';
import type { Store } from '../../../model/store/store';
import { TabbedModifierDialog, tabbedDialogImports } from './tabbed-modifier-dialog';

interface ItemModifiersInput {
  store: Store;
  item: Item;
  oibuilder: OrderItemBuilder;
}

/** The modifiers of each unit of one item in a set. Answers `{ mdBuilder }`, already built. */
@Component({
  selector: 'app-item-modifiers-dialog',
  imports: [tabbedDialogImports],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './tabbed-modifier-dialog.html',
})
export class ItemModifiersDialogComponent extends TabbedModifierDialog implements OnInit {
  protected readonly picker: 'chips' | 'list' = 'list';

  override ngOnInit(): void {
    super.ngOnInit();
    const { store, item, oibuilder } = this.input as ItemModifiersInput;
    const line = oibuilder.build();
    if (!line) return;
    const builder = new ModifierBuilder(store, line);
    // A set can hold the same item more than once. Every unit with its id is kept, so two steaks
    // give two tabs.
    this.useBuilder(
      builder,
      builder.items.filter(({ id }) => id === item.id),
    );
  }

  protected buildAnswer(mdBuilder: ModifierBuilder): object {
    mdBuilder.build();
    return { mdBuilder };
  }
}
