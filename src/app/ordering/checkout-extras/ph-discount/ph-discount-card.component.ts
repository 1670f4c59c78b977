import { Component, DestroyRef, inject, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatFormField } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { NavigationEnd } from '@angular/router';
import { filter, map, skipWhile, take } from 'rxjs';
import { isAux } from '../../../core/routing/url-params';
import { LARGEST_GROUP, PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { PhDiscountCard } from '../../../model/order/order-records';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { storeDiscounts } from '../discount-cards/role-entries';

/** A slip of the finger in the number of diners must not freeze the page. */
const MOST_CHOICES = 100;

/** The senior-citizen and PWD cards of an order in the Philippines. The backend decides what they take off. */
@Component({
  selector: 'app-ph-discount-card',
  imports: [MatFormField, MatOption, MatSelect, screenParts],
  host: { class: 'block' },
  templateUrl: './ph-discount-card.component.html',
})
export class PhDiscountCardComponent extends BaseOrderComponent {
  /** The cards or the group size have changed. */
  readonly phDiscountSubmitted = output();

  protected readonly phDiscountCardService = inject(PhDiscountCardService);
  protected readonly mode = this.orderManager.mode;
  private readonly asksForGroup =
    this.mode === 'dinein' && !!this.settingManager.get('isScPwdGroupSizeEnabled', false);
  /** Fixed until the card dialog answers: choosing from it must not shorten it. */
  protected groupSizeSelectArray = this.phDiscountCardService.hasPhCard() ? this.groupSizes() : [];

  private readonly destroyRef = inject(DestroyRef);

  showDiscountDiningInInputPopup(): void {
    if (!this.isApplicable())
      return this.dialogService.showToast('byod.pages.checkout-page.ph-discount-not-applicable');
    if (!this.asksForGroup) return this.showDiscountInputPopup();
    this.routingService.navigateModal('order/dialog/ph-discount-dining-in', {
      callback: (answer?: { groupSize?: number }) => this.showDiscountInputPopup(answer?.groupSize),
    });
  }

  /** The dialog works on the service's group size. That of the shown total comes back, unless the dialog answers. */
  showDiscountInputPopup(groupSize?: number): void {
    const service = this.phDiscountCardService;
    const sizeOfTotal = service.groupSize;
    let sizeInDialog: number | undefined;
    service.groupSize = groupSize ?? sizeOfTotal;
    const closing = this.dialogClosed().subscribe(() => {
      sizeInDialog = service.groupSize;
      service.groupSize = sizeOfTotal;
    });
    // It may be called before or after the router has closed the dialog.
    const callback = (answer?: { cards?: object }) => {
      if (!answer?.cards || this.destroyRef.destroyed) return;
      closing.unsubscribe();
      this.cardsChanged(sizeInDialog ?? service.groupSize);
    };
    this.routingService.navigateModal('order/dialog/ph-discount', { callback });
  }

  deleteOneCrad(card: PhDiscountCard): void {
    this.phDiscountCardService.deletePhCards(card);
    this.phDiscountSubmitted.emit();
  }

  protected setGroupSize(size: number): void {
    this.phDiscountCardService.groupSize = size;
    this.phDiscountSubmitted.emit();
  }

  private cardsChanged(groupSize: number): void {
    const size = groupSize < this.phDiscountCardService.getPhCardsAmount() ? 0 : groupSize;
    this.groupSizeSelectArray = this.groupSizes(size);
    this.setGroupSize(size);
  }

  /** From one diner a card up to the group that the guest was asked for, if any. */
  private groupSizes(groupSize = this.phDiscountCardService.groupSize): number[] {
    const count = this.phDiscountCardService.getPhCardsAmount();
    const limit = (this.asksForGroup && groupSize) || LARGEST_GROUP;
    return Array.from({ length: Math.min(limit - count + 1, MOST_CHOICES) }, (_, at) => count + at);
  }

  private dialogClosed() {
    return this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(({ urlAfterRedirects }) => isAux(urlAfterRedirects)),
      skipWhile((isOpen) => !isOpen),
      filter((isOpen) => !isOpen),
      take(1),
      takeUntilDestroyed(this.destroyRef),
    );
  }

  private isApplicable(): boolean {
    return storeDiscounts(this.context.discounts ?? [], this.orderContext.storeId).length > 0;
  }
}
