import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UnlockEntry } from '../../../engine/cart/unlock-cart';
import { Item } from '../../../model/items/item';
import { RemoveItemVariationsPipe } from '../../../ui/formatters/remove-item-variations.pipe';
import { QuantityStepperComponent } from '../../../ui/widgets/controls/quantity-stepper.component';
import { BaseUnlockPage } from './base-unlock-page';
import { heldUnits, leastUnits } from './held-lines';
import { UnlockItemCellComponent } from './unlock-item-cell.component';
import { UnlockStoreComponent } from './unlock-store.component';

/** The stepper goes with the last unit; the second half of a double tap on it would add the item again. */
const DOUBLE_TAP = 300;

/** The items of one unlocked category, and how many of them the guest may pick. */
@Component({
  selector: 'app-unlock-category-item-list',
  imports: [
    QuantityStepperComponent,
    RemoveItemVariationsPipe,
    TranslatePipe,
    UnlockItemCellComponent,
    UnlockStoreComponent,
  ],
  host: { class: 'flex flex-col gap-2' },
  template: `
    <app-unlock-store [store]="unlock().store" />
    @if (unlock().max; as max) {
      <span class="ui-tag mx-2 self-start" [class]="hasEnough() ? 'ui-tag-good' : 'ui-tag-bad'">
        {{ displayTitle() | translate: { min: min(), max } }}
      </span>
    }
    @for (item of itemGroup()?.items | removeItemVariations; track item) {
      @let units = unitsOf(item);
      <app-unlock-item-cell
        [item]="item"
        [category]="unlock().category"
        [selected]="units > 0"
        (tapped)="itemclicked(item)"
      >
        @if (units) {
          <app-quantity-stepper
            class="relative z-2"
            [value]="units"
            (minus)="removeUnlockItemclicked(item)"
            (plus)="itemclicked(item)"
          />
        }
      </app-unlock-item-cell>
    }
  `,
})
export class UnlockCategoryItemListComponent extends BaseUnlockPage {
  readonly unlock = input.required<UnlockEntry>();

  protected readonly itemGroup = computed(() => this.unlock().category.groups.at(0));
  protected readonly min = computed(() => leastUnits(this.unlock()));
  protected readonly displayTitle = computed(() =>
    this.min() ? 'byod.dialogs.unlock-dialog.chooseTo' : 'byod.dialogs.unlock-dialog.chooseAtMost',
  );

  private emptied?: { item: Item; time: number };

  itemclicked(item: Item): void {
    const { category, max } = this.unlock();
    const itemgroup = this.itemGroup();
    const isMeantForMinus = this.emptied?.item === item && Date.now() - this.emptied.time < DOUBLE_TAP;
    if (!itemgroup || isMeantForMinus) return;
    this.turnTo(this.unlock());
    if (this.canAddUnlockItem(max)) this.itemSelected({ category, itemgroup, item });
    else this.showUnlockItemMaxAlert(max);
  }

  removeUnlockItemclicked(item: Item): void {
    if (!Item.isSet(this.unlock().category, item)) return this.remove(item, 1);
    const question = 'byod.dialogs.unlock-dialog.removemessage';
    const onAnswer = (answer: string) => answer === 'confirm' && this.remove(item, this.unitsOf(item));
    this.dialogService.showAlert('', question, onAnswer, true);
  }

  protected hasEnough(): boolean {
    return heldUnits(this.holding, this.unlock()) >= this.min();
  }

  protected unitsOf(item: Item): number {
    return this.holding?.findOm(this.unlock().store.id)?.getQuantity(item) ?? 0;
  }

  private remove(item: Item, units: number): void {
    this.turnTo(this.unlock());
    for (let unit = 0; unit < units; unit++) this.holding?.minusUnlockItem(item);
    if (!this.unitsOf(item)) this.emptied = { item, time: Date.now() };
  }
}
