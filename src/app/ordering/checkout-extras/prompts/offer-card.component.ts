/*
 * Takes one offer and its state as inputs and reports a choice through an output, leaving it to
 * the parent to decide what is selected. Only the unfolding of the details is kept in the card
 * itself.
 */
import { Component, input, output, signal } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Offer } from '../../../model/discounts/offer';
import { dateText } from '../../../ui/formatters/date-text';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** One of the member's offers. */
@Component({
  selector: 'app-offer-card',
  imports: [SafeHtmlPipe, screenParts],
  host: { class: 'block' },
  templateUrl: './offer-card.component.html',
})
export class OfferCardComponent extends BaseOrderComponent {
  readonly offer = input.required<Offer>();
  readonly offerType = input<'available' | 'unavailable'>('available');
  readonly selected = input(false);
  readonly selectClicked = output();

  protected readonly expanded = signal(false);

  protected get validUntil(): string {
    // A missing expiry becomes NaN, which is no valid time, while 0 would pass as a value.
    return dateText(this.offer().expire ?? NaN, 'mediumDate', this.context.userLang);
  }

  protected showDetailsClicked(event: Event): void {
    // Without this the click would bubble on to the elements around, and opening the details could
    // count as choosing the offer.
    event.stopPropagation();
    this.expanded.update((isOpen) => !isOpen);
  }
}
