import { Component, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Offer } from '../../../model/discounts/offer';
import { ThrottleClickDirective } from '../../../ui/behaviours/throttle-click.directive';
import { dateText } from '../../../ui/formatters/date-text';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';

/** One of the member's offers. */
@Component({
  selector: 'app-offer-card',
  imports: [
    IconComponent,
    ImgComponent,
    LocaleStringPipe,
    SafeHtmlPipe,
    ThrottleClickDirective,
    TranslatePipe,
  ],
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
    return dateText(this.offer().expire ?? NaN, 'mediumDate', this.context.userLang);
  }

  protected showDetailsClicked(event: Event): void {
    event.stopPropagation();
    this.expanded.update((isOpen) => !isOpen);
  }
}
