import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  ElementRef,
  NgZone,
  type OnInit,
  inject,
  input,
} from '@angular/core';
import { defer } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { NativeAppleSignInService } from '../../../device/native/native-apple-sign-in.service';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { AfterLogin } from '../after-login';
import {
  type FacebookClient,
  type SocialAccount,
  facebookAccountInShell,
  facebookAccountOnWeb,
  googleAccountInShell,
  loadFacebook,
  renderGoogleButton,
} from './social-accounts';
import type { SocialSignIn } from './social-sign-in';

/** A provider's button: it gets the guest's account there and hands it to the sign-in. */
@Directive()
abstract class BaseSocialLoginComponent implements OnInit {
  readonly signIn = input.required<SocialSignIn>();

  protected readonly context = inject(AppContext);
  protected readonly dialogService = inject(DialogService);
  protected readonly afterLogin = inject(AfterLogin);
  protected readonly zone = inject(NgZone);
  protected readonly isNative = inject(PlatformService).isNative() || PlatformService.isSDK();

  private isScriptMissing = false;
  private isAsking = false;

  /** Before the tap: browsers open a window only right after one. */
  ngOnInit(): void {
    if (!this.isNative) this.loadScript().catch(() => (this.isScriptMissing = true));
  }

  protected async clicked(): Promise<void> {
    if (this.isAsking) return;
    this.isAsking = true;
    try {
      if (this.isScriptMissing) await this.loadScript();
      this.isScriptMissing = false;
      await this.ask();
    } catch (error) {
      if (this.isScriptMissing) this.dialogService.showError(error, false);
      else console.warn('The provider has not signed the guest in', error);
    } finally {
      this.isAsking = false;
    }
  }

  protected loadScript(): Promise<void> {
    return Promise.resolve();
  }

  protected abstract ask(): Promise<void> | void;
}

@Component({
  selector: 'app-google-login-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './provider-button.component.html',
})
export class GoogleLoginButtonComponent extends BaseSocialLoginComponent {
  protected readonly provider = 'Google';
  protected readonly icon = 'assets/images/login-google-icon.png';

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly ownButton = Object.assign(document.createElement('div'), {
    id: 'googleLoginBtn',
    hidden: true,
  });

  protected override loadScript(): Promise<void> {
    this.host.append(this.ownButton);
    const clientId = String(this.context.crm?.googleClientId);
    return renderGoogleButton(clientId, this.ownButton, (account) => this.take(account));
  }

  protected async ask(): Promise<void> {
    if (this.isNative) this.take(await googleAccountInShell());
    else this.ownButton.querySelector<HTMLElement>('[role="button"]')?.click();
  }

  private take({ id, token }: SocialAccount = {}): void {
    if (id && token) this.zone.run(() => this.signIn().googleLogin(id, token));
  }
}

@Component({
  selector: 'app-fb-login-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './provider-button.component.html',
})
export class FbLoginButtonComponent extends BaseSocialLoginComponent {
  protected readonly provider = 'Facebook';
  protected readonly icon = 'assets/images/login-facebook-icon.png';

  private client?: FacebookClient;

  protected override async loadScript(): Promise<void> {
    this.client = await loadFacebook(String(this.context.crm?.facebookClientId));
  }

  protected async ask(): Promise<void> {
    const account = await (this.isNative
      ? facebookAccountInShell()
      : this.client && facebookAccountOnWeb(this.client));
    if (!account) return;
    const { id, token } = account;
    this.zone.run(() =>
      id && token ? this.signIn().facebookLogin(id, token) : this.afterLogin.showLoginFailed(),
    );
  }
}

@Component({
  selector: 'app-apple-login-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './provider-button.component.html',
})
export class AppleLoginButtonComponent extends BaseSocialLoginComponent {
  protected readonly provider = 'Apple';
  protected readonly icon = 'assets/images/login-apple-icon.png';

  private readonly apple = inject(NativeAppleSignInService);

  protected ask(): void {
    this.signIn().request.send(
      defer(() => this.apple.login()),
      (result) => {
        const { state, info, errCode = 0, errDesc } = result ?? {};
        if (state === 1) this.signIn().appleLogin(info?.userIdentifier, info?.identityToken, info?.authCode);
        // -1 is the guest's own "cancel".
        else if (state === -1 && errCode <= -2 && errDesc) this.dialogService.showAlert('', errDesc);
      },
      () => this.afterLogin.showLoginFailed(),
    );
  }
}
