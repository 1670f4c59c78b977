import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatDialogClose, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { MemberContext } from '../../core/context/member-context';
import { loginAndReturn, loginPath } from '../../core/routing/login-path';
import { RoutingService } from '../../core/routing/routing.service';
import { screenParts } from '../../ui/widgets/screen-parts';

interface BrandAd {
  channels?: string[];
  stages?: string[];
  images?: { default?: { source?: string } };
}

/** Invites a guest to become a member before ordering. */
@Component({
  selector: 'app-login-popup',
  imports: [MatDialogClose, MatDialogTitle, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block w-80 max-w-full' },
  template: `
    <h2 mat-dialog-title>{{ 'crm.locator.login-popup.header' | translate }}</h2>
    <div class="flex flex-col gap-2 px-6 pb-4">
      <p class="pb-2 text-ink-soft">{{ 'crm.locator.login-popup.invitation' | translate }}</p>
      @if (banner) {
        <img class="mb-2 w-full rounded-md" alt="" [src]="banner" />
      }
      <button type="button" class="ui-btn ui-btn-primary" (throttleClick)="loginClicked()">
        {{ 'crm.locator.login-popup.create-account' | translate }}
      </button>
      <button type="button" class="ui-btn ui-btn-secondary" (throttleClick)="loginClicked()">
        {{ 'crm.locator.login-popup.login' | translate }}
      </button>
      <button type="button" class="ui-btn ui-btn-text" mat-dialog-close>
        {{ 'crm.locator.login-popup.back' | translate }}
      </button>
    </div>
  `,
})
export class LoginPopupComponent {
  private readonly context = inject(MemberContext);
  private readonly routingService = inject(RoutingService);
  private readonly location = inject(Location);
  private readonly dialogRef = inject(MatDialogRef);

  protected readonly banner = (this.context.brand?.ads as BrandAd[] | undefined)?.find(
    ({ channels, stages }) => channels?.includes('app') && stages?.includes('member'),
  )?.images?.default?.source;

  protected loginClicked(): void {
    this.dialogRef.close();
    const returnUrl = (this.context.returnUrl = this.location.path());
    // Also as the login's own parameter: by itself it returns to the page below the modals, and the locator may be one of them.
    loginAndReturn(this.routingService, loginPath(this.context), returnUrl);
  }
}
