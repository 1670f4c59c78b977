import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UnlockItemHandlerService } from '../../../engine/flow/unlock-item-handler.service';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { ThrottleClickDirective } from '../../../ui/behaviours/throttle-click.directive';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { PriceDisplayPipe } from '../../../ui/formatters/price-display.pipe';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';
import { SubBarComponent } from '../../../ui/widgets/frame/sub-bar.component';
import { BaseUnlockPage } from './base-unlock-page';
import { heldUnits, leastUnits } from './held-lines';
import { UnlockCategoryItemListComponent } from './unlock-category-item-list.component';

/** Lets the guest pick from the categories that discounts have unlocked. */
@Component({
  selector: 'app-unlock-category-dialog',
  imports: [
    ImgComponent,
    LocaleStringPipe,
    PriceDisplayPipe,
    SubBarComponent,
    ThrottleClickDirective,
    TranslatePipe,
    UnlockCategoryItemListComponent,
  ],
  host: { class: 'ui-page bg-page' },
  templateUrl: './unlock-category-dialog.component.html',
})
export class UnlockCategoryDialogComponent extends BaseUnlockPage {
  protected readonly unlocks = this.readUnlocks();
  protected selectedIndex = 0;

  private readonly isCheckoutPageSelectUnlock = !!this.navParams.input?.['isCheckoutPageSelectUnlock'];
  private readonly initialUnlockCartEmptyState = !!this.holding?.isEmpty();
  private readonly unlockItemHandlerService = inject(UnlockItemHandlerService);
  private readonly answer = new AnswerOnce();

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

  addToCartClicked(): void {
    if (!this.answer.isGiven)
      this.answer.give(
        this.unlockItemHandlerService.moveOrderItemFromUnlockManagerToOrderManager(this.unlocks),
      );
  }

  dismissDialog(): void {
    if (!this.unlocks.length) return this.routingService.navigateCloseModal();
    const question = this.t.instant('byod.dialogs.unlock-dialog.dismiss-unlock-alert') as string;
    this.dialogService.showAlert('', question, (answer) => answer === 'confirm' && this.leave(), true);
  }

  private leave(): void {
    const hasNeverPicked = this.initialUnlockCartEmptyState && !!this.holding?.isEmpty();
    const handlePromoCodesOrOffer = !this.getSetting('isMultiOffer', false) || hasNeverPicked;
    this.answer.give({ unlockItemChanged: false, handlePromoCodesOrOffer });
  }
}
