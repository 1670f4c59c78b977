import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ThrottleClickDirective } from '../../../ui/behaviours/throttle-click.directive';
import { IconComponent } from '../../../ui/widgets/icon.component';

/** Asks a member whose profile is not complete to finish it. */
@Component({
  selector: 'app-crm-complete-profile-banner',
  imports: [IconComponent, ThrottleClickDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex items-center gap-3 bg-surface px-4 py-2' },
  template: `
    <app-icon class="flex-none text-brand-ink" name="gift2" [size]="24" />
    <p class="min-w-0 flex-1 text-xs">
      <strong class="block uppercase">
        {{ 'home.components.complete-profile-banner.one-more-step' | translate }}
      </strong>
      {{ 'home.components.complete-profile-banner.complete-your-profile' | translate }}
    </p>
    <button
      type="button"
      class="ui-btn ui-btn-secondary ui-btn-small"
      appThrottleClick
      (throttleClick)="completeProfileClicked()"
    >
      <app-icon source="mat" name="edit_note" [size]="20" />
      {{ 'home.components.complete-profile-banner.complete-profile' | translate }}
    </button>
  `,
})
export class CrmCompleteProfileBannerComponent {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly crmRoutingService = inject(CrmRoutingService);

  completeProfileClicked(): void {
    this.crmRoutingService.goFillProfile();
    this.analyticsService.trackClickCompleteProfile();
  }
}
