import { ChangeDetectionStrategy, Component, OnDestroy, OnInit, computed, signal } from '@angular/core';
import { Item, type ItemGroup } from '../../../model/items/item';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { WriteRemarkComponent } from '../remarks/write-remark.component';
import { listItems } from '../widgets/choices';
import { ItemGroupSelectCardComponent } from '../widgets/item-group-select-card.component';
import { ItemHeaderComponent } from '../widgets/item-header.component';
import { QuantityFooterComponent } from '../widgets/quantity-footer.component';
import { BaseSetDialog } from './base-set-dialog';
import { type ComboSection, ComboSectionComponent } from './combo-section.component';

/** Milliseconds in which a section opens. */
const OPENING = 300;

/** Builds a set with all its groups on one page. */
@Component({
  selector: 'app-combo-dialog',
  imports: [
    ComboSectionComponent,
    ItemGroupSelectCardComponent,
    ItemHeaderComponent,
    QuantityFooterComponent,
    WriteRemarkComponent,
    screenParts,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './combo-dialog.component.html',
})
export class ComboDialogComponent extends BaseSetDialog implements OnInit, OnDestroy {
  protected readonly collapsibleMode = this.getSetting('singlePageComboCollapsible', false);
  protected readonly showBack = this.routingService.auxDepth > 1;
  protected readonly itemUrl = this.getItemUrl();
  /** Whether each section is open. */
  protected readonly expandState = signal<boolean[]>([]);
  private scrollTimer?: ReturnType<typeof setTimeout>;

  protected readonly sections = computed(() => this.groups.map((group) => this.readSection(group)));
  protected readonly addLabel = computed(() => {
    if (!this.isCompleted()) return 'byod.dialogs.combo-dialog.next';
    return this.editOi ? 'byod.dialogs.combo-dialog.confirm-edit' : 'byod.dialogs.combo-dialog.add';
  });

  override ngOnInit(): void {
    super.ngOnInit();
    this.initData();
    this.groups = this.groups.filter(
      ({ min, items }) => min > 0 || items.some((item) => !this.cartService.isSoldout(item)),
    );
    this.expandState.set(this.sections().map((section) => this.startsOpen(section)));
    if (this.editOi) this.totalQty.set(this.editOi.quantity);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    clearTimeout(this.scrollTimer);
  }

  mgitemClickCustom(index: number, group: ItemGroup, item: Item): void {
    this.mgitemClick(group, item);
    this.updateExpandState(index, group);
  }

  override clickedNoNeed(group: ItemGroup, index: number): void {
    super.clickedNoNeed(group);
    this.updateExpandState(index, group);
  }

  /** An item with a message comes off to be put back with another, also where it is the only one of its group. */
  override checkCanMinus(item: Item, group: ItemGroup): boolean {
    return Item.isSetMessageLimit(item) || super.checkCanMinus(item, group);
  }

  expandClicked(index: number): void {
    const isOpen = !this.expandState()[index];
    this.setOpen(index, isOpen);
    this.track(isOpen ? 'click_expand' : 'click_collapse');
  }

  override scrollTo(index?: number): void {
    if (index === undefined) return;
    if (!this.expandState()[index]) {
      this.expandClicked(index);
      // Until it has grown, the page may be too short to bring it to the top.
      this.scrollTimer = setTimeout(() => super.scrollTo(index), OPENING);
    }
    super.scrollTo(index);
  }

  showModifierPopup(group: ItemGroup): void {
    this.track('click_item_modifier');
    const input = { store: this.store, group, orderItem: this.refreshLine() };
    this.openOnTop('segment-modifiers', input, () => this.refreshLine());
  }

  showRemarkDialog(group: ItemGroup): void {
    const item = group.items.filter((each) => Item.isSetMessageLimit(each) && each.messageMaxLength).pop();
    if (!item) return;
    const { messageLimit, messageMaxLength } = item;
    const chosen = this.chosenIn(group).find(({ id }) => id === item.id);
    const data = Object.assign(chosen ?? Object.assign(new Item(), item), { messageLimit, messageMaxLength });
    this.openOnTop('message', { data }, (answered: Item) => {
      // The dialog has written into the chosen unit, which so keeps its modifiers and its place among its like.
      if (chosen) this.refreshLine();
      else this.mgitemClick(group, answered);
    });
  }

  private readSection(group: ItemGroup): ComboSection {
    return {
      group,
      isAutoPickup: this.isInAutoPickupGroup(group),
      isNoNeed: this.isNoNeed(group),
      selectedItems: listItems(group).filter((item) => this.getQuantity(group, item) > 0),
      weight: this.choices.getTotalWeightOfAllSelectedItemsInItemGroup(group),
      isCountCompleted: this.isCompletedGroupMinMax(group),
      hasModifier: this.isCurrentGroupHasModifier(group),
      isModifierCompleted: this.isCompletedModifierByCurrentGroup(group),
      hasMessage:
        this.currentGroupHasItemRemarkSetting(group) &&
        this.chosenIn(group).some(Item.isItemHasCustomMessage),
    };
  }

  private chosenIn(group: ItemGroup): Item[] {
    return this.choices.getGroupById(group.id)?.items ?? [];
  }

  private startsOpen({ group, isNoNeed, selectedItems }: ComboSection): boolean {
    if (!this.collapsibleMode) return true;
    if (!this.editOi && this.getSetting('defaultCollapseAllSubItemGroup', false)) return false;
    return !(this.isAllCompletedByCurrentGroup(group) && (isNoNeed || selectedItems.length > 0));
  }

  private updateExpandState(index: number, group: ItemGroup): void {
    if (this.collapsibleMode && this.isMaxCountItemInGroupReached(group)) {
      this.setOpen(index, false);
      // The row that has the keyboard's focus is about to be hidden.
      this.body()
        .nativeElement.querySelector<HTMLElement>(`#section-${index}`)
        ?.focus({ preventScroll: true });
    }
  }

  private setOpen(index: number, isOpen: boolean): void {
    this.expandState.update((states) => states.map((state, at) => (at === index ? isOpen : state)));
  }
}
