import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfigService } from '../../../core/config/config.service';
import { AppContext } from '../../../core/context/app-context';
import { RoutingService } from '../../../core/routing/routing.service';
import { partnerLoginAddress } from './partner-login-address';

/** Starts the sign-in with the hotel group's own loyalty account. */
@Component({
  selector: 'app-vallesca-login-button',
  imports: [TranslatePipe],
  template: `
    <div class="vallesca-login-panel flex flex-col gap-4">
      <button type="button" class="btn-login ui-btn ui-btn-secondary shadow-card" (click)="startLogin()">
        Vallesca Member / Vallesca Plus Member Login
      </button>
      <div class="center gap-3 text-sm text-ink-soft">
        <span class="h-px w-12 bg-line"></span>
        {{ 'crm.login.login-page.or' | translate }}
        <span class="h-px w-12 bg-line"></span>
      </div>
    </div>
  `,
})
export class VallescaLoginButtonComponent {
  /** Given by the login pages; the sign-in always comes back to the page it started on. */
  readonly redirectPath = input<string>();

  private readonly configService = inject(ConfigService);
  private readonly context = inject(AppContext);
  private readonly routingService = inject(RoutingService);

  protected startLogin(): void {
    location.href = partnerLoginAddress(
      this.configService.getApi(),
      location.origin,
      // Where this login was to lead, if it was opened on the way to a page.
      history.state?.returnUrl || this.routingService.getCurrentRoute(),
      this.context,
    );
  }
}
