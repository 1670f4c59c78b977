import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import type { Item } from '../../../model/items/item';
import { BaseItemGroupListComponent, type ChoiceRow } from './base-item-group-list';
import { ChoiceCountComponent } from './choice-count.component';
import { ChoiceRowComponent } from './choice-row.component';
import { dishParts } from './dish-parts';

/** A set's group as a list of texts, its sub-groups last. Its host gives it 16 px at the sides. */
@Component({
  selector: 'app-mg-item-list',
  imports: [ChoiceCountComponent, ChoiceRowComponent, dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  templateUrl: './mg-item-list.component.html',
})
export class MgItemListComponent extends BaseItemGroupListComponent {
  readonly collapsibleMode = input(false);
  /** The group is filled already. It takes no taps, so nothing could bring back what a minus took off. */
  readonly isAutoPickup = input(false);
  readonly showViewOnlyModifierPopup = output<Item>();

  protected readonly viewMode = this.orderContext.viewMode;
  protected readonly showItemImg = this.settingManager.get('showComboSubItemImage', false);
  private readonly startsCollapsed = this.settingManager.get('itemSubGroupCollapse', true);
  private readonly expandState = signal<Record<string, boolean | undefined>>({});

  /** The block without a key holds the items of no sub-group. */
  protected readonly blocks = computed(() => {
    const keys = new Set(['', ...this.rows().map(({ item }) => item.group ?? '')]);
    return [...keys].map((key) => ({
      key,
      title: key && this.titleOf(key),
      isOpen: !key || !this.collapsibleMode() || (this.expandState()[key] ?? !this.startsCollapsed),
      rows: this.rows().filter(({ item }) => (item.group ?? '') === key),
    }));
  });

  protected expand(key: string, isOpen: boolean): void {
    this.expandState.update((state) => ({ ...state, [key]: isOpen }));
  }

  protected showsMax({ item, quantity, isMaxItemReached }: ChoiceRow): boolean {
    const { repeat, max } = this.group();
    if (this.isAutoPickup()) return false;
    return repeat && quantity === item.max && quantity !== max && (isMaxItemReached || !!item.group);
  }

  private titleOf(subGroup: string): string {
    const key = `tags.${subGroup}`;
    const text = this.t.instant(key) as string;
    return text === key ? subGroup : text;
  }
}
