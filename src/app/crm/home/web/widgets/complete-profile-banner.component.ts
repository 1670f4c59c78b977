import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { loginPath } from '../../../../core/routing/login-path';
import { ThrottleClickDirective } from '../../../../ui/behaviours/throttle-click.directive';
import { IconComponent } from '../../../../ui/widgets/pictures/icon.component';
import { BaseHomeComponent } from '../base-home-component';

@Component({
  selector: 'app-complete-profile-banner',
  imports: [IconComponent, ThrottleClickDirective, TranslatePipe],
  host: { class: 'flex items-center gap-3 bg-surface px-4 py-2' },
  templateUrl: '../../complete-profile-banner.html',
})
export class CompleteProfileBannerComponent extends BaseHomeComponent {
  completeProfileClicked(): void {
    this.routingService.navigateModal(loginPath(this.context, 'fill'), { replaceUrl: true });
  }
}
