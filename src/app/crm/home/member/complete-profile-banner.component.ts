import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ThrottleClickDirective } from '../../../ui/behaviours/throttle-click.directive';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';

/** Asks a member whose profile is not complete to finish it. */
@Component({
  selector: 'app-crm-complete-profile-banner',
  imports: [IconComponent, ThrottleClickDirective, TranslatePipe],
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
