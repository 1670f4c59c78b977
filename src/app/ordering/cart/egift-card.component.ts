import { Component, input } from '@angular/core';
import type { ItemCustom } from '../../model/items/egift';
import type { OrderItem } from '../../model/items/order-item';
import type { Store } from '../../model/store/store';
import { screenParts } from '../../ui/widgets/screen-parts';

type Gift = ItemCustom & Required<Pick<ItemCustom, 'messageType' | 'recipient'>>;

/** Whether the store's gifts go to somebody whom the guest names. */
export function isCustomEgift(
  store: Pick<Store, 'features'> | null | undefined,
  mode?: string | null,
): boolean {
  return mode === 'web' && !!store?.features?.includes('coupon-customize-recipient');
}

/** "email,sms" is written "email, SMS". */
function formatString(text: string): string {
  return text
    .split(',')
    .map((part, at) => (at && part.toLowerCase() === 'sms' ? 'SMS' : part.trim()))
    .join(', ');
}

/** For each gift of a line: its design, who gets it from whom, and how. */
@Component({
  selector: 'app-egift-card',
  imports: [screenParts],
  host: { class: 'block' },
  template: `
    @for (gift of gifts(); track $index) {
      <section class="egift-card mt-2 rounded-md border border-line p-3 text-xs">
        <h3 class="mb-1 flex items-center gap-2 border-b border-line pb-2 text-sm font-semibold">
          <app-icon source="mat" name="card_giftcard" size="18" />{{ 'byod.egift.card-details' | translate }}
        </h3>
        @for (fact of factsOf(gift); track fact.label) {
          <p class="ui-money">
            <span>{{ fact.label | translate }}</span>
            <span class="whitespace-pre-line" [class.capitalize]="fact.isCapitalized">{{ fact.value }}</span>
          </p>
        }
        @if (messageOf(gift); as message) {
          <p class="mt-1 flex items-start gap-2 rounded-sm bg-sunken p-2">
            <app-icon source="mat" name="message" size="16" />
            <span class="min-w-0 wrap-anywhere whitespace-pre-line">{{ message }}</span>
          </p>
        }
      </section>
    }
  `,
})
export class EgiftCardComponent {
  readonly line = input.required<OrderItem>();
  readonly form = input<'cart' | 'summary'>('cart');

  protected gifts(): Gift[] {
    return (this.line().groups ?? [])
      .flatMap((group) => group.items ?? [])
      .map(({ custom }) => custom)
      .filter((custom): custom is Gift => !!custom?.recipient && !!custom.messageType);
  }

  protected factsOf(gift: Gift): { label: string; value?: string; isCapitalized?: boolean }[] {
    const { messageType } = gift;
    const { email, countryCode, phone } = gift.recipient;
    const inCart = this.form() === 'cart';
    const addresses = inCart
      ? [
          messageType.includes('email') && email,
          messageType.includes('sms') && phone && join([countryCode, phone], ' '),
        ]
      : [email, phone];
    return [
      { label: 'byod.egift.theme', value: gift.selectedEgiftCard?.name },
      {
        label: 'byod.egift.delivery-thru',
        value: inCart ? messageType : formatString(messageType),
        isCapitalized: !inCart,
      },
      { label: 'byod.egift.from', value: gift.fromName },
      { label: 'byod.egift.recipient', value: join(addresses, '\n') },
    ].filter(({ value }) => value);
  }

  protected messageOf({ message }: Gift): string {
    return String(message ?? '');
  }
}

function join(parts: (string | false | null | undefined)[], between: string): string {
  return parts.filter(Boolean).join(between);
}
