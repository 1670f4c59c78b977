import { Component } from '@angular/core';
import { loginPath } from '../../../../core/routing/login-path';
import { screenParts } from '../../../../ui/widgets/screen-parts';
import { BaseHomeComponent } from '../base-home-component';

@Component({
  selector: 'app-complete-profile-banner',
  imports: [screenParts],
  host: { class: 'flex items-center gap-3 bg-surface px-4 py-2' },
  templateUrl: '../../complete-profile-banner.html',
})
export class CompleteProfileBannerComponent extends BaseHomeComponent {
  completeProfileClicked(): void {
    this.routingService.navigateModal(loginPath(this.context, 'fill'), { replaceUrl: true });
  }
}
