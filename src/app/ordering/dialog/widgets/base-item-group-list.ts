import { Directive, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CartService } from '../../../engine/cart/cart.service';
import type { Shortage } from '../../../engine/cart/item-offer';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { BaseMenuService } from '../../../engine/menu/base-menu.service';
import { InventoryService } from '../../../engine/menu/inventory.service';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import { ModifierService } from '../../../engine/order/modifier.service';
import type { OrderItemBuilder } from '../../../engine/order/order-item-builder';
import { Item, type ItemGroup } from '../../../model/items/item';
import type { OrderItem } from '../../../model/items/order-item';
import { type Choice, readChoices } from './choices';

export interface ChoiceRow extends Choice {
  shortage: Shortage | null;
  isCurrentItemHasModifier: boolean;
}

/** Shows the items of one group of a set and tells its host of the guest's taps. Only the host changes the line. */
@Directive()
export abstract class BaseItemGroupListComponent extends BaseOrderComponent {
  readonly group = input.required<ItemGroup>();
  readonly oibuilder = input.required<OrderItemBuilder>();
  /** What the builder built last. A new one says that the choices have changed. */
  readonly line = input.required<OrderItem>();
  readonly isNoNeed = input(false);
  readonly isUnlockItem = input(false);
  readonly mgitemClick = output<Item>();
  readonly minusClicked = output<Item>();
  readonly clickedNoNeed = output();
  /** The modifier dialog has answered. */
  readonly updateMdBuilder = output<ModifierBuilder>();

  override readonly cartService = inject(CartService);
  protected readonly hideZeroPrice = this.settingManager.get('menu.hideZeroItemPrice', false);
  private readonly menuWithItemCountTypeWeighting = this.cartService.isMenuWithItemCountTypeWeighting();
  private readonly baseMenuService = inject(BaseMenuService);
  private readonly modifierService = inject(ModifierService);
  private readonly stock = toSignal(inject(InventoryService).invChange$, { equal: () => false });

  protected readonly rows = computed((): ChoiceRow[] => {
    this.line();
    this.stock();
    return readChoices(this.oibuilder(), this.group(), this.menuWithItemCountTypeWeighting).map((choice) => ({
      ...choice,
      shortage: this.cartService.findShortage(choice.item),
      isCurrentItemHasModifier: !!choice.item.mgroups?.length,
    }));
  });
  protected readonly offersNoNeed = computed(() => this.group().optional && this.group().min === 0);

  protected readonly store = computed(() => {
    const manager = (this.isUnlockItem() && this.cartService.unlockCatOrderManager) || this.orderManager;
    return manager.getStoreFromActiveManager() ?? this.orderContext.store!;
  });
  /** For items without a picture. */
  protected readonly fallbackImage = computed(() =>
    this.baseMenuService.getDefaultImage(false, this.store().brand, 500),
  );

  private readonly mdBuilder = computed(() => new ModifierBuilder(this.store(), this.line()));
  /** Ids of the items of which some unit still lacks a modifier. */
  protected readonly unfinished = computed(() => {
    const builder = this.mdBuilder();
    const lacksModifier = (unit: Item) =>
      unit.mgroups?.some((group) => !this.modifierService.isMGroupCompleted(builder, unit, group));
    return new Set(builder.items.filter(lacksModifier).map(({ id }) => id));
  });

  protected tap({ item, quantity, hasRoom, shortage }: ChoiceRow): void {
    // Where items don't repeat, a tap on a chosen one takes it off, and always one on an item with a message.
    const takesOff = quantity > 0 && (!this.group().repeat || Item.isSetMessageLimit(item));
    if (hasRoom || takesOff) this.mgitemClick.emit(item);
    else if (!shortage) this.dialogService.showToast('byod.components.mg-item-list.full', 2000, 'top');
  }

  protected showsPrice({ price }: Item): boolean {
    return !(this.hideZeroPrice && !price);
  }

  protected showItemModifiers(item: Item): void {
    const input = {
      store: this.store(),
      group: this.group(),
      item,
      oibuilder: this.oibuilder(),
      orderItem: this.line(),
      orderContext: this.orderContext,
    };
    this.dialogService.openAbove(
      'order/dialog/item-modifiers',
      input,
      (answer?: { mdBuilder?: ModifierBuilder }) =>
        this.updateMdBuilder.emit(answer?.mdBuilder ?? this.mdBuilder()),
    );
  }
}
