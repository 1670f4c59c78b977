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
    const { mdBuilder, modifierService } = this;
    if (!mdBuilder) return;
    if (this.cartService.findShortage(mItem) && !modifierService.tapTakesOff(mdBuilder, item, group, mItem))
      return;
    modifierService.itemClicked(mdBuilder, item, group, mItem);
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
}
