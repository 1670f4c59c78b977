import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AgreementService } from '../../../ui/services/agreement.service';
import { AgreementLinksComponent } from '../forms/agreement-links.component';
import type { SocialButton } from '../login.service';
import {
  AppleLoginButtonComponent,
  FbLoginButtonComponent,
  GoogleLoginButtonComponent,
} from './provider-buttons';
import { SocialSignIn } from './social-sign-in';

/** The buttons for signing in with another account, and what a new member agrees to by using them. */
@Component({
  selector: 'app-social-login-button',
  imports: [
    AgreementLinksComponent,
    AppleLoginButtonComponent,
    FbLoginButtonComponent,
    GoogleLoginButtonComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @let buttons = displaySocialLoginBtn();
    <div class="flex justify-center gap-4">
      @if (buttons.includes('glogin')) {
        <app-google-login-button [signIn]="signIn" />
      }
      @if (buttons.includes('flogin')) {
        <app-fb-login-button [signIn]="signIn" />
      }
      @if (buttons.includes('applelogin')) {
        <app-apple-login-button [signIn]="signIn" />
      }
    </div>
    @if (buttons.length && passiveAgreements.length) {
      <p class="mt-3 text-center text-xs text-ink-soft">
        {{ 'crm.login.login-page.login-accept-tnc' | translate }}
        <app-agreement-links trigger="register" [agreements]="passiveAgreements" />
      </p>
    }
  `,
})
export class SocialLoginButtonComponent {
  readonly displaySocialLoginBtn = input.required<SocialButton[]>();
  /** Called once the member is signed in, which can be after an agreement has closed this page. */
  readonly successLogin = input.required<(hasLeft: boolean) => void>();

  protected readonly signIn = new SocialSignIn((hasLeft) => this.successLogin()(hasLeft));
  protected readonly passiveAgreements = inject(AgreementService).agreementSorting('register', 'passive');
}
