import { Component, inject, input } from '@angular/core';
import { MemberContext } from '../../../core/context/member-context';
import type { TierPolicy } from '../../../model/member/member';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** A tier that is for sale. Its button, if it has one, is the content. */
@Component({
  selector: 'app-tier-card',
  imports: [screenParts],
  host: { class: 'ui-card' },
  template: `
    <div class="flex items-start justify-between gap-4">
      <div class="min-w-0">
        <h2 class="text-xl font-semibold wrap-anywhere">{{ policy().name }}</h2>
        @if (isCurrent()) {
          <span class="ui-tag ui-tag-good mt-1">{{
            'crm.membership.purchase-membership-page.current-tier' | translate
          }}</span>
        }
      </div>
      <p class="flex-none text-end">
        <span class="ui-note">{{ 'crm.membership.purchase-membership-page.amount' | translate }}</span>
        <span class="text-lg font-semibold">{{ policy().activateFee | priceDisplay: true : context }}</span>
      </p>
    </div>
    <p class="mt-2 whitespace-pre-line text-ink-soft">{{ policy().description }}</p>
    <ng-content />
  `,
})
export class TierCardComponent {
  readonly policy = input.required<TierPolicy>();
  readonly isCurrent = input(false);

  protected readonly context = inject(MemberContext);
}
