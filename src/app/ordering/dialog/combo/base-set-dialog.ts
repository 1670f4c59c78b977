import { Directive, ElementRef, computed, viewChild } from '@angular/core';
import type { Item, ItemGroup } from '../../../model/items/item';
import { BaseComboPage } from '../bases/base-combo-page';

/** What the two dialogs for sets share. Each names its scrolling element `body`. */
@Directive({ host: { class: 'ui-page bg-surface' } })
export abstract class BaseSetDialog extends BaseComboPage {
  protected readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  protected readonly amount = computed(() => (this.line()?.total ?? 0) * this.totalQty());

  override modifierClicked(): void {
    this.track('click_modifier');
    this.showModifier(() => this.onModifiersChosen());
  }

  showViewOnlyModifierPopup(group: ItemGroup, item: Item): void {
    this.openOnTop('segment-modifiers', { store: this.orderContext.store, group, item });
  }

  protected isNoNeed(group: ItemGroup): boolean {
    return !!this.choices.noNeedConfirm[group.id];
  }

  protected onModifiersChosen(): void {
    this.refreshLine();
  }

  protected openOnTop<T>(name: string, input: object, onAnswer?: (answer: T) => void): void {
    const { orderContext } = this;
    this.dialogService.openAbove(`order/dialog/${name}`, { ...input, orderContext }, onAnswer);
  }
}
