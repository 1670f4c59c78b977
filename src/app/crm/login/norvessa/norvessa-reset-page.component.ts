import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { contactFrom } from '../forms/controls';
import { LoginFrameComponent } from '../forms/login-frame.component';
import { PasswordResetComponent, type ResetVariant } from '../forms/password-reset.component';
import { NorvessaBasePage } from './norvessa-base-page';

const variant: ResetVariant = {
  plainCode: true,
  anyPassword: true,
  autofocus: true,
  texts: {
    emailHint: 'crm.login.reset-page.email-reset',
    emailInvalid: 'crm.login.login-page.email-hint',
    emailRequired: 'crm.login.login-page.email-hint',
    notFoundTitle: 'crm.login.reset-page.member-not-found',
    notFound: 'crm.login.reset-page.member-not-found-msg',
    ask: 'crm.login.submit',
    resend: 'crm.login.reset-page.resend-btn',
    resendTimer: 'crm.login.reset-page.resend-timer',
    verify: 'crm.login.submit',
    password: 'crm.login.new-password-input',
    mismatch: 'crm.login.reset-page.password-not-match',
    save: 'crm.login.submit-form',
  },
};

/** Sets a new password with the outside programme. */
@Component({
  selector: 'app-norvessa-reset-page',
  imports: [LoginFrameComponent, PasswordResetComponent, TranslatePipe],
  host: { class: 'block h-full' },
  template: `
    <app-login-frame [heading]="'crm.login.forgot-password' | translate">
      @if (resetType === 'phone' || resetType === 'email') {
        <app-password-reset
          class="pt-4"
          [type]="resetType"
          [prefilled]="prefilled"
          [requests]="requests"
          [variant]="variant"
        />
      }
    </app-login-frame>
  `,
})
export default class NorvessaResetPageComponent extends NorvessaBasePage {
  protected readonly variant = variant;
  protected readonly resetType: string = this.navParams.get('type') ?? 'phone';
  protected readonly prefilled = contactFrom(this.navParams);
  protected readonly requests = this.kesmirelLoginService.passwordReset(this.resetType);
}
