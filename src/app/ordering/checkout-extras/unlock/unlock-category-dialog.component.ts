import { Component } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseUnlockDialog } from './base-unlock-page';
import { heldUnits, leastUnits } from './held-lines';
import { UnlockCategoryItemListComponent } from './unlock-category-item-list.component';

/** Lets the guest pick from the categories that discounts have unlocked. */
@Component({
  selector: 'app-unlock-category-dialog',
  imports: [UnlockCategoryItemListComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  templateUrl: './unlock-category-dialog.component.html',
})
export default class UnlockCategoryDialogComponent extends BaseUnlockDialog {
  protected selectedIndex = 0;

  private readonly isCheckoutPageSelectUnlock = !!this.navParams.input?.['isCheckoutPageSelectUnlock'];
  private readonly initialUnlockCartEmptyState = !!this.holding?.isEmpty();

  protected get selectedUnlock() {
    return this.unlocks.at(this.selectedIndex);
  }

  onTabChanged(index: number): void {
    this.selectedIndex = index;
  }

  /** True when the close button shows: nothing has to be picked, or the guest may take the reward back. */
  checkIfHideCloseBtn(): boolean {
    return this.isCheckoutPageSelectUnlock || this.unlocks.every(({ min }) => min < 1);
  }

  ableConfirmBtn(): boolean {
    return this.unlocks.every((entry) => heldUnits(this.holding, entry) >= leastUnits(entry));
  }

  dismissDialog(): void {
    if (!this.unlocks.length) return this.routingService.navigateCloseModal();
    const question = 'byod.dialogs.unlock-dialog.dismiss-unlock-alert';
    this.dialogService.showAlert('', question, (answer) => answer === 'confirm' && this.leave(), true);
  }

  private leave(): void {
    const hasNeverPicked = this.initialUnlockCartEmptyState && !!this.holding?.isEmpty();
    const handlePromoCodesOrOffer = !this.getSetting('isMultiOffer', false) || hasNeverPicked;
    this.answer.give({ unlockItemChanged: false, handlePromoCodesOrOffer });
  }
}
