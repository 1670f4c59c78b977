import { Component, type DoCheck } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseUnlockDialog } from './base-unlock-page';
import { heldUnits } from './held-lines';
import { UnlockItemCardComponent } from './unlock-item-card.component';
import { UnlockStoreComponent } from './unlock-store.component';

/** The single items that discounts have unlocked; the guest confirms once each of them is complete. */
@Component({
  selector: 'app-unlock-item-dialog',
  imports: [UnlockItemCardComponent, UnlockStoreComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  template: `
    <app-sub-bar
      [back]="false"
      [close]="!unlocks.length"
      [title]="'byod.dialogs.unlock-item-dialog.unlocked-item' | translate"
    />
    <div class="ui-body grid content-start gap-2 p-edge">
      @for (group of unlocksByStore; track group.store.id) {
        <app-unlock-store [store]="group.store" />
        @for (entry of group.unlocks; track entry) {
          <app-unlock-item-card [unlock]="entry" />
        }
      }
    </div>
    <footer class="ui-action-bar">
      <button
        type="button"
        class="ui-btn ui-btn-primary"
        [disabled]="!ableConfirmBtn()"
        (throttleClick)="addToCartClicked()"
      >
        {{ 'byod.dialogs.unlock-item-dialog.confirm' | translate }}
        @if (getTotal(); as total) {
          {{ total | priceDisplay: true : context }}
        }
      </button>
    </footer>
  `,
})
export default class UnlockItemDialogComponent extends BaseUnlockDialog implements DoCheck {
  protected readonly unlocksByStore = [
    ...new Map(this.unlocks.map(({ store }) => [store.id, store])).values(),
  ].map((store) => ({ store, unlocks: this.unlocks.filter((entry) => entry.store.id === store.id) }));

  /** Read off the holding order: after a choice of variation, and for sets in steps, the item dialogs report no line. */
  ngDoCheck(): void {
    for (const entry of this.unlocks) entry.fulfilled = heldUnits(this.holding, entry) > 0;
  }

  ableConfirmBtn(): boolean {
    return this.unlocks.length > 0 && this.unlocks.every(({ fulfilled }) => fulfilled);
  }
}
