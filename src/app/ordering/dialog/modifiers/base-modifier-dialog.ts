import { Directive, ElementRef, OnDestroy, computed, inject, signal } from '@angular/core';
import type { AuxInput } from '../../../core/routing/modal-stack';
import { CartService } from '../../../engine/cart/cart.service';
import type { ModifierBuilder } from '../../../engine/order/modifier-builder';
import { ModifierService } from '../../../engine/order/modifier.service';
import type { Item, ItemGroup } from '../../../model/items/item';
import { BasePage } from '../../../ui/bases/base-page';

/** A section shakes once the scrolling to it has ended. */
const BEFORE_SHAKE = 875;

/** Turns the taps of modifier pickers into changes of a line's modifier builder. */
@Directive()
export abstract class BaseModifierDialog extends BasePage implements OnDestroy {
  /** None where modifiers are only read. */
  mdBuilder?: ModifierBuilder;
  /** The units of the line whose modifiers are offered. */
  modifiableItems: Item[] = [];
  /** All chosen modifiers; a new list after every change. */
  readonly mods = signal<Item[]>([]);
  readonly isCompleted = computed(() => {
    this.mods();
    return !this.mdBuilder || this.modifierService.isCompleted(this.modifiableItems, this.mdBuilder);
  });

  protected readonly input: AuxInput = this.navParams.input ?? {};
  protected readonly cartService = inject(CartService);
  /** Number of the section that shakes. */
  protected readonly shaking = signal<number | null>(null);

  private readonly modifierService = inject(ModifierService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private shakeTimer?: ReturnType<typeof setTimeout>;

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.stopShaking();
  }

  itemClicked(item: Item, group: ItemGroup, mItem: Item): void {
    if (!this.mdBuilder || this.cartService.isSoldout(mItem)) return;
    this.modifierService.itemClicked(this.mdBuilder, item, group, mItem);
    this.refresh();
  }

  minusClicked(item: Item, group: ItemGroup, mItem: Item): void {
    if (!this.mdBuilder) return;
    this.modifierService.minusClicked(this.mdBuilder, item, group, mItem);
    this.refresh();
  }

  isGroupCompleted(item: Item, group: ItemGroup): boolean {
    return !this.mdBuilder || this.modifierService.isMGroupCompleted(this.mdBuilder, item, group);
  }

  protected useBuilder(builder: ModifierBuilder, items: Item[]): void {
    this.mdBuilder = builder;
    this.modifiableItems = items;
    this.refresh();
  }

  /**
   * What each group starts with. Done here and before the first drawing: only the open tab has pickers, and a picker's changes would
   * come after the rules above it were drawn.
   */
  protected startPickers(picker: 'chips' | 'list', isEdit: boolean): void {
    for (const item of this.modifiableItems)
      for (const group of item.mgroups ?? []) {
        if (!isEdit) this.topUp(item, group);
        if (picker === 'chips' && group.max === 1) this.noteIncluded(item, group);
      }
    this.refresh();
  }

  /** Positions of the first unit that lacks a choice, and of that group among the unit's. */
  protected findOpenGroup(): { itemIndex: number; groupIndex: number } | null {
    for (const [itemIndex, item] of this.modifiableItems.entries()) {
      const groupIndex = (item.mgroups ?? []).findIndex((group) => !this.isGroupCompleted(item, group));
      if (groupIndex >= 0) return { itemIndex, groupIndex };
    }
    return null;
  }

  /** The keyboard goes on from there too. */
  protected showSection(index: number): void {
    const section = this.host.querySelector(`[id="section-${index}"]`);
    section?.querySelector<HTMLElement>('[role=group]')?.focus({ preventScroll: true });
    section?.scrollIntoView({ block: 'start' });
  }

  protected shake(index: number): void {
    this.stopShaking();
    this.shakeTimer = setTimeout(() => this.shaking.set(index), BEFORE_SHAKE);
  }

  protected stopShaking(): void {
    clearTimeout(this.shakeTimer);
    this.shaking.set(null);
  }

  private refresh(): void {
    if (this.mdBuilder) this.mods.set(this.modifierService.setModSelected(this.mdBuilder));
  }

  /** Brings included modifiers back up to what is included, and no further: more would be charged. */
  private topUp(item: Item, group: ItemGroup): void {
    const builder = this.mdBuilder;
    if (!builder) return;
    for (const modifier of group.items) {
      const absent = group.items.find(
        ({ id, mgroup }) => id === modifier.absentId && mgroup === modifier.mgroup,
      );
      if ((absent && builder.has(item, group, absent)) || builder.getMGroupQTY(item, group) >= group.max)
        continue;
      for (let units = builder.getQuantity(item, group, modifier); units < modifier.baseQty; units++)
        builder.plus(item, group, modifier);
    }
  }

  /** A group of one swaps only what the builder has noted, and an untouched included modifier isn't. */
  private noteIncluded(item: Item, group: ItemGroup): void {
    for (const modifier of (group.parentItems ?? group.items).filter(({ baseQty }) => baseQty)) {
      this.itemClicked(item, group, modifier);
      this.minusClicked(item, group, modifier);
    }
  }
}
