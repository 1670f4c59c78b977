import { ChangeDetectionStrategy, Component, OnInit } from '@angular/core';
import type { OrderContext } from '../../../core/context/order-context';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { Item } from '../../../model/items/item';
import { OrderItem } from '../../../model/items/order-item';
import type { Store } from '../../../model/store/store';
import { TabbedModifierDialog, tabbedDialogImports } from './tabbed-modifier-dialog';

interface SegmentInput {
  store: Store;
  orderContext?: OrderContext;
  /** The set's line; for guests who only browse, the one `item` to show. */
  orderItem?: OrderItem;
  item?: Item;
}

/** The modifiers of all that was chosen in one group of a set. Answers `{ orderItem }`. */
@Component({
  selector: 'app-segment-modifiers-dialog',
  imports: [tabbedDialogImports],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './tabbed-modifier-dialog.html',
})
export class SegmentModifiersDialogComponent extends TabbedModifierDialog implements OnInit {
  protected readonly picker: 'chips' | 'list' = 'chips';

  override ngOnInit(): void {
    super.ngOnInit();
    const { store, orderContext, orderItem, item } = this.input as SegmentInput;
    this.showsTitle = !this.getSetting('menu.hideModIgName', false);
    if (orderContext?.viewMode || !orderItem) {
      this.modifiableItems = item ? [item] : [];
      this.showsPath = true;
      return;
    }
    this.showsPath = this.showsTitle;
    // The items stay the set's own and take the choices; its line keeps its other groups.
    const groups = orderItem.groups.filter(({ id }) => id === this.itemGroup.id);
    const part = Object.assign(new OrderItem(), orderItem, { groups });
    const builder = new ModifierBuilder(store, part, this.itemGroup.items);
    this.useBuilder(builder, builder.items);
  }

  protected buildAnswer(builder: ModifierBuilder): object {
    return { orderItem: builder.build() };
  }
}
