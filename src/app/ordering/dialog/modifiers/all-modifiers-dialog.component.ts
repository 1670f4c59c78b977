import { ChangeDetectionStrategy, Component, OnInit, computed, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import type { ItemSelectionOptions } from '../../../engine/cart/item-selection-options';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import { OrderManager } from '../../../engine/order/order-manager';
import { cloneOrderItem } from '../../../model/items/copies';
import { OrderItem } from '../../../model/items/order-item';
import type { Store } from '../../../model/store/store';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseModifierDialog } from './base-modifier-dialog';
import { ModifierGroupComponent } from './modifier-group.component';

interface AllModifiersInput {
  /** The line to complete; it takes the choices itself. */
  orderItem: OrderItem;
  /** In its place: a line of the cart, of which one unit is changed. What the menu asks anew is answered for all. */
  editOi?: OrderItem;
  edit?: boolean;
  store?: Store;
  opt?: ItemSelectionOptions | null;
}

/** The modifiers of all items of a line. Answers `{ orderItem }`. */
@Component({
  selector: 'app-all-modifiers-dialog',
  imports: [ModifierGroupComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar
      class="border-b border-line"
      closeBackBehaviour
      [back]="false"
      [title]="'byod.dialogs.all-modifiers-dialog.select-modifiers' | translate"
    />
    <div class="ui-body scroll-smooth px-4" [attr.tabindex]="orderContext.viewMode ? 0 : null">
      @for (section of sections; track $index) {
        <app-modifier-group
          kind="all"
          [id]="'section-' + $index"
          [item]="section.item"
          [group]="section.group"
          [mdBuilder]="mdBuilder"
          [showsPath]="showsPath"
          [shakes]="shaking() === $index"
          [hasChoice]="hasChoice()"
          (itemClicked)="itemClicked($event.item, $event.group, $event.mItem)"
          (minusClicked)="minusClicked($event.item, $event.group, $event.mItem)"
        />
      }
    </div>
    @if (!orderContext.viewMode) {
      <footer class="ui-action-bar">
        <button type="button" class="ui-btn ui-btn-primary" (throttleClick)="confirmClicked()">
          {{
            (isCompleted() ? 'byod.dialogs.all-modifiers-dialog.confirm' : 'byod.dialogs.combo-dialog.next')
              | translate
          }}
        </button>
      </footer>
    }
  `,
})
export class AllModifiersDialogComponent extends BaseModifierDialog implements OnInit {
  protected readonly orderContext = inject(OrderContext);

  private readonly given = this.input as AllModifiersInput;
  private readonly orderManager =
    (this.given.opt?.unlockItemMode && this.cartService.unlockCatOrderManager) || inject(OrderManager);
  private readonly answer = new AnswerOnce();
  private readonly line = this.getLine();
  /** In a food court the line can be of another stall than the one whose menu is open. */
  private readonly lineStore = this.orderManager.findOm(this.line.storeId)?.store ?? this.orderContext.store!;
  private readonly builder = new ModifierBuilder(this.given.store ?? this.lineStore, this.line);

  protected readonly showsPath = !this.getSetting('menu.hideModIgName', false);
  protected readonly sections = this.builder.items.flatMap((item) =>
    (item.mgroups ?? []).map((group) => ({ item, group })),
  );
  protected readonly hasChoice = computed(
    () => this.mods().length > 0 || OrderItem.getFlattenItems(this.line).length > 1,
  );

  override ngOnInit(): void {
    super.ngOnInit();
    this.useBuilder(this.builder, this.builder.items);
  }

  confirmClicked(): void {
    if (!this.isCompleted()) return this.showOpenSection();
    if (this.answer.isGiven) return;
    const { edit, editOi } = this.given;
    const line = this.builder.build();
    line.note = editOi?.note;
    if (!edit || !editOi) this.orderManager.refreshOrderItem(line);
    else if (!this.changeUnit(editOi, line)) return;
    this.answer.give({ orderItem: line });
  }

  /** False when the order can't take it; the guest has heard why, and the line is whole. */
  private changeUnit(edited: OrderItem, changed: OrderItem): boolean {
    const { orderManager } = this;
    const units = edited.changes?.asks ? edited.quantity : 1;
    const instead = Object.assign(cloneOrderItem(edited), { quantity: units });
    const wish = { item: OrderItem.getMainItem(changed)!, units, points: changed.points, instead };
    if (!edited.discountId && !this.cartService.hasRoomFor(wish)) return false;
    changed.offerId = edited.offerId;
    // The unit that goes pays for the one that comes. An order must not be empty in between: pages would leave it.
    if (edited.quantity === units) {
      orderManager.replaceOrderItem(edited, changed, units);
    } else {
      orderManager.minusOrderItem(edited);
      orderManager.addOrderItem(changed, edited.recommended, edited.discountId);
    }
    return true;
  }

  private getLine(): OrderItem {
    const { editOi, orderItem } = this.given;
    if (editOi) return Object.assign(cloneOrderItem(editOi, true), { quantity: 1 });
    // The browser's forward button opens the dialog again over the line that it has added.
    const isAdded = this.orderManager.getActiveManager()?.order?.orderitems.includes(orderItem);
    return isAdded ? cloneOrderItem(orderItem, true) : orderItem;
  }

  private showOpenSection(): void {
    const index = this.sections.findIndex(({ item, group }) => !this.isGroupCompleted(item, group));
    this.showSection(index);
    this.shake(index);
  }
}
