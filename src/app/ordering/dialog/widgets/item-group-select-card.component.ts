import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { DialogService } from '../../../core/dialog/dialog.service';
import { CartService } from '../../../engine/cart/cart.service';
import type { OrderItemBuilder } from '../../../engine/order/order-item-builder';
import { Item, type ItemGroup } from '../../../model/items/item';
import type { OrderItem } from '../../../model/items/order-item';
import { MgItemListComponent } from './mg-item-list.component';

/** The list of a set's group, which first asks for the message of an item that takes one. */
@Component({
  selector: 'app-item-group-select-card',
  imports: [MgItemListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    <app-mg-item-list
      [group]="group()"
      [oibuilder]="oibuilder()"
      [line]="line()"
      [isNoNeed]="isNoNeed()"
      [collapsibleMode]="collapsibleMode()"
      [isUnlockItem]="isUnlockItem()"
      [isAutoPickup]="isAutoPickup()"
      (mgitemClick)="choose($event)"
      (minusClicked)="minusClicked.emit($event)"
      (clickedNoNeed)="clickedNoNeed.emit()"
      (showViewOnlyModifierPopup)="showViewOnlyModifierPopup.emit($event)"
    />
  `,
})
export class ItemGroupSelectCardComponent {
  readonly group = input.required<ItemGroup>();
  readonly oibuilder = input.required<OrderItemBuilder>();
  readonly line = input.required<OrderItem>();
  readonly isNoNeed = input(false);
  readonly collapsibleMode = input(false);
  readonly isUnlockItem = input(false);
  readonly isAutoPickup = input(false);
  readonly mgitemClick = output<Item>();
  readonly minusClicked = output<Item>();
  readonly clickedNoNeed = output();
  readonly showViewOnlyModifierPopup = output<Item>();

  private readonly cartService = inject(CartService);
  private readonly dialogService = inject(DialogService);

  protected choose(item: Item): void {
    if (!Item.isSetMessageLimit(item)) this.mgitemClick.emit(item);
    else if (this.line().items.some(({ id }) => id === item.id)) this.minusClicked.emit(item);
    else if (!this.cartService.findShortage(item)) this.askForMessage(item);
  }

  private askForMessage(item: Item): void {
    const data = Object.assign(new Item(), item);
    this.dialogService.openAbove('order/dialog/message', { data }, (answered: Item) => {
      this.minusClicked.emit(answered);
      this.mgitemClick.emit(answered);
    });
  }
}
