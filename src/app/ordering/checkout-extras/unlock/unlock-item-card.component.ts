import { Component, type OnDestroy, type OnInit, input } from '@angular/core';
import type { ItemSelectionOptions } from '../../../engine/cart/item-selection-options';
import type { UnlockEntry } from '../../../engine/cart/unlock-cart';
import { Item } from '../../../model/items/item';
import type { OrderItem } from '../../../model/items/order-item';
import { BaseUnlockPage } from './base-unlock-page';
import { heldLines, heldUnits } from './held-lines';
import { UnlockItemCellComponent } from './unlock-item-cell.component';

/** One unlocked item. It takes itself when there is nothing to choose; else a tap builds it, and the next one edits it. */
@Component({
  selector: 'app-unlock-item-card',
  imports: [UnlockItemCellComponent],
  host: { class: 'block' },
  template: `
    @if (unlock().item; as item) {
      <app-unlock-item-cell
        [item]="item"
        [category]="unlock().category"
        [selected]="!!unlock().fulfilled"
        [disabled]="!itemCanClicked"
        (tapped)="itemclicked()"
      >
        @if (!itemCanClicked && units) {
          <span>x{{ units }}</span>
        }
      </app-unlock-item-cell>
    }
  `,
})
export class UnlockItemCardComponent extends BaseUnlockPage implements OnInit, OnDestroy {
  readonly unlock = input.required<UnlockEntry>();

  private filling?: ReturnType<typeof setTimeout>;

  protected get itemCanClicked(): boolean {
    return !this.unlock().canAddDirectly;
  }

  protected get units(): number {
    return heldUnits(this.holding, this.unlock());
  }

  /** Looked up each time: the item dialogs store copies of the lines that they report. */
  private get refOi(): OrderItem | undefined {
    return heldLines(this.holding, this.unlock()).at(0);
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // Not now: the dialog around the card is being drawn, and shows the total.
    this.filling = setTimeout(() => this.addDirectly(this.unlock()));
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    clearTimeout(this.filling);
  }

  itemclicked(): void {
    const { category, itemGroup, item, max } = this.unlock();
    if (!item || !itemGroup) return;
    const opt: ItemSelectionOptions = {
      mandatory: true,
      canModifyQty: false,
      maxQty: max,
      unlockItemMode: true,
      callbackAfterAddToCart: () => {
        if (this.refOi && Item.isSet(category, item)) this.refOi.combo = true;
      },
    };
    this.turnTo(this.unlock());
    if (this.refOi) this.cartService.unlockItemEditHandle(this.refOi, opt);
    else this.itemSelected({ category, itemgroup: itemGroup, item, opt });
  }

  private addDirectly(entry: UnlockEntry): void {
    if (!entry.canAddDirectly || this.refOi) return;
    this.turnTo(entry);
    this.cartService.addUnlockItemDirectlyToUnlockOrderManager(entry);
  }
}
