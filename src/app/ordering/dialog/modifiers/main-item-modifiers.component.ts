import { ChangeDetectionStrategy, Component, OnChanges, input, output } from '@angular/core';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { OrderItemBuilder } from '../../../engine/order/order-item-builder';
import type { Item, ItemGroup } from '../../../model/items/item';
import { BaseModifierDialog } from './base-modifier-dialog';
import { ItemModifiersComponent } from './item-modifiers.component';

/** The modifiers of a set's main item, as one step of its dialog. Its host gives it 16 px at the sides. */
@Component({
  selector: 'app-main-item-modifiers',
  imports: [ItemModifiersComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @for (item of modifiableItems; track item.addTime) {
      <app-item-modifiers
        [item]="item"
        [mdBuilder]="mdBuilder"
        (itemClicked)="itemClicked($event.item, $event.group, $event.mItem)"
        (minusClicked)="minusClicked($event.item, $event.group, $event.mItem)"
      />
    }
  `,
})
export class MainItemModifiersComponent extends BaseModifierDialog implements OnChanges {
  readonly orderItemBuilder = input.required<OrderItemBuilder>();
  /** The page may hand in a new one at any time. */
  // The base has a field of that name.
  // eslint-disable-next-line @angular-eslint/no-input-rename
  readonly modifierBuilder = input.required<ModifierBuilder>({ alias: 'mdBuilder' });
  readonly originItem = input.required<Item>();
  /** After every change. */
  readonly updateMdBuilder = output<ModifierBuilder>();

  ngOnChanges(): void {
    const builder = this.modifierBuilder();
    const line = this.orderItemBuilder().build();
    const units = line ? ModifierBuilder.findItems(builder.store, line) : [];
    this.useBuilder(builder, units.filter(({ id }) => id === this.originItem().id).slice(0, 1));
  }

  override itemClicked(item: Item, group: ItemGroup, mItem: Item): void {
    super.itemClicked(item, group, mItem);
    this.updateMdBuilder.emit(this.modifierBuilder());
  }

  override minusClicked(item: Item, group: ItemGroup, mItem: Item): void {
    super.minusClicked(item, group, mItem);
    this.updateMdBuilder.emit(this.modifierBuilder());
  }
}
