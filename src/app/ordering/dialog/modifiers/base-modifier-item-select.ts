import { Directive, computed, inject, input, output, signal } from '@angular/core';
import type { Shortage } from '../../../engine/cart/item-offer';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { MenuManager } from '../../../engine/menu/menu-manager';
import type { ModifierBuilder } from '../../../engine/order/modifier-builder';
import { ModifierService } from '../../../engine/order/modifier.service';
import type { Item, ItemGroup } from '../../../model/items/item';
import { RedrawService } from '../../../ui/services/redraw';

/** A modifier as a picker shows it now. */
export interface ModifierEntry {
  modifier: Item;
  /** Included units count too. */
  quantity: number;
  isSelected: boolean;
  /** It can't be had now, or the group has no room for it. */
  isDisabled: boolean;
  /** The group is closed, or it has run out, but a tap on this one still counts, so it must stay readable. */
  isMuted: boolean;
  shortage: Shortage | null;
  /** Can be taken more than once. */
  isCounted: boolean;
  canMinus: boolean;
  /** What stands in the place of an included modifier that was taken off. */
  absent?: Item;
}

/** Base of the pickers of one modifier group. They only report taps; what is chosen lives in the host's builder. */
@Directive()
export abstract class BaseModifierItemSelectComponent extends BaseOrderComponent {
  /** The unit of the line, as `findItems` of the builder gives it. */
  readonly item = input.required<Item>();
  readonly mgroup = input.required<ItemGroup>();
  /** None where modifiers are only read. */
  readonly mdBuilder = input<ModifierBuilder>();
  readonly itemClicked = output<Item>();
  readonly minusClicked = output<Item>();

  private readonly modifierService = inject(ModifierService);
  private readonly menuManager = inject(MenuManager);
  private readonly redrawService = inject(RedrawService);
  /** The builder doesn't tell of its changes; the host has made them by the time a tap is reported. */
  private readonly taps = signal(0);
  /** How many different modifiers were newly taken in this picker. */
  private choiceLimit = 0;

  private readonly subGroups = computed(() => {
    const { items } = this.mgroup();
    const absentIdArr = items.map(({ absentId }) => absentId);
    const offered = items.filter((each) => !absentIdArr.includes(each.id) && this.isOffered(each));
    return this.modifierService.classify(offered, 'mgroup');
  });

  /** One block for each sub-group; the modifiers without one come last. */
  protected readonly blocks = computed(() => {
    this.taps();
    this.redrawService.changes();
    const { keyValArr, classifyItemMap } = this.subGroups();
    return classifyItemMap.map((list, at) => ({
      title: keyValArr[at],
      entries: list.map((modifier) => this.toEntry(modifier)),
    }));
  });

  pick(modifier: Item): void {
    if (this.cartService.findShortage(modifier) && !this.tapTakesOff(modifier)) return;
    const isNew = !this.quantityOf(modifier);
    if (this.mgroup().repeat && (this.isFull() || (isNew && this.isChoiceLimitReached()))) return;
    if (isNew) this.choiceLimit++;
    this.itemClicked.emit(modifier);
    this.taps.update((count) => count + 1);
  }

  /** The minus button may go away with its tap: the focus moves to the entry's own button. */
  takeOff(modifier: Item, entryButton?: HTMLElement): void {
    this.minusClicked.emit(modifier);
    if (!this.quantityOf(modifier)) this.choiceLimit--;
    this.taps.update((count) => count + 1);
    if (!this.canMinus(modifier)) entryButton?.focus({ preventScroll: true });
  }

  isChoiceLimitReached(): boolean {
    const { choiceLimit, items } = this.mgroup();
    const taken = items.filter((modifier) => this.quantityOf(modifier) > 0).length;
    return !!choiceLimit && (this.choiceLimit === choiceLimit || taken === choiceLimit);
  }

  isDisableMitem(modifier: Item): boolean {
    const isClosed = this.isFull() || (this.mgroup().repeat && this.isChoiceLimitReached());
    return !!this.cartService.findShortage(modifier) || (isClosed && !this.isSelected(modifier));
  }

  /** The builder's groups are the menu's whole ones. What an edited line holds stays, so that it can be taken off. */
  protected isOffered(modifier: Item): boolean {
    const builder = this.mdBuilder();
    if (!builder || this.isSelected(modifier)) return true;
    const { store, orderitem } = builder;
    const { mode } = this.orderManager;
    const takeout = this.orderManager.isTakeout();
    return this.menuManager.isAvailableItem(
      store,
      orderitem.category,
      this.mgroup(),
      modifier,
      takeout,
      null,
      mode,
    );
  }

  private toEntry(modifier: Item): ModifierEntry {
    const { repeat, max } = this.mgroup();
    const quantity = this.quantityOf(modifier);
    const isBase = modifier.baseQty > 0;
    const shortage = this.cartService.findShortage(modifier);
    const isOut = this.isDisableMitem(modifier);
    const takesTap = repeat ? quantity > 0 && !this.isFull() : max === 1 || isBase;
    const isMuted = isOut && (shortage ? this.tapTakesOff(modifier) : takesTap);
    return {
      modifier,
      quantity,
      isSelected: this.isSelected(modifier),
      isDisabled: isOut && !isMuted,
      isMuted,
      shortage,
      isCounted: isBase || repeat,
      canMinus: this.canMinus(modifier),
      absent: isBase && !quantity ? this.chosenAbsence(modifier) : undefined,
    };
  }

  private tapTakesOff(modifier: Item): boolean {
    const builder = this.mdBuilder();
    return !!builder && this.modifierService.tapTakesOff(builder, this.item(), this.mgroup(), modifier);
  }

  /** In a group of one another choice can have taken the modifier's place. */
  private chosenAbsence(modifier: Item): Item | undefined {
    const absent = this.mdBuilder()?.findAbsentItemByAbsentid(modifier, this.mgroup().items);
    return absent && this.quantityOf(absent) ? absent : undefined;
  }

  private canMinus(modifier: Item): boolean {
    return !!this.mdBuilder()?.canMinus(this.item(), this.mgroup(), modifier);
  }

  private quantityOf(modifier: Item): number {
    return this.mdBuilder()?.getQuantity(this.item(), this.mgroup(), modifier) ?? 0;
  }

  private isSelected(modifier: Item): boolean {
    const builder = this.mdBuilder();
    return !!builder && this.modifierService.isSelected(builder, this.item(), this.mgroup(), modifier);
  }

  private isFull(): boolean {
    return this.mdBuilder()?.getMGroupQTY(this.item(), this.mgroup()) === this.mgroup().max;
  }
}
