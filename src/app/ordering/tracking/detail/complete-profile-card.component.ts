import { Component, inject } from '@angular/core';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Asks a member to fill in what the profile still lacks. */
@Component({
  selector: 'app-complete-profile-card',
  imports: [screenParts],
  host: { class: 'ui-card' },
  template: `
    <h2 class="text-base font-semibold">
      {{ 'byod.components.complete-profile-card.one-more-step' | translate }}
    </h2>
    <p class="text-ink-soft">
      {{ 'byod.components.complete-profile-card.complete-your-profile' | translate }}
    </p>
    <button
      type="button"
      class="ui-btn ui-btn-secondary mt-3 w-full"
      (throttleClick)="completeProfileClicked()"
    >
      <app-icon source="mat" name="edit_note" size="24" />
      {{ 'byod.components.complete-profile-card.complete-profile' | translate }}
    </button>
  `,
})
export class CompleteProfileCardComponent {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly crmRoutingService = inject(CrmRoutingService);

  completeProfileClicked(): void {
    this.analyticsService.trackClickCompleteProfile();
    this.crmRoutingService.goFillProfile();
  }
}
