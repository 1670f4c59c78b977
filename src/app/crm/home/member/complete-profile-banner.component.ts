import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Asks a member whose profile is not complete to finish it. */
@Component({
  selector: 'app-crm-complete-profile-banner',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex items-center gap-3 bg-surface px-4 py-2' },
  templateUrl: '../complete-profile-banner.html',
})
export class CrmCompleteProfileBannerComponent {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly crmRoutingService = inject(CrmRoutingService);

  completeProfileClicked(): void {
    this.crmRoutingService.goFillProfile();
    this.analyticsService.trackClickCompleteProfile();
  }
}
