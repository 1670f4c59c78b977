import { Injectable, Injector, inject } from '@angular/core';
import type { Params } from '@angular/router';
import type { Observable } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import type { Switch } from '../../core/config/settings';
import { type AccountCheck, type CodeVerification, LoginRequests } from '../../core/member/login-requests';
import { AFTER_LOGIN_SUCCESS_TARGET, DeepLinkService } from '../../core/platform/deep-link.service';
import { PlatformService } from '../../core/platform/platform.service';
import { LazyService } from '../../core/routing/lazy.service';
import { loginPath } from '../../core/routing/login-path';
import { RoutingService } from '../../core/routing/routing.service';
import { NativeAppleSignInService } from '../../device/native/native-apple-sign-in.service';
import type { DeepLinkManager } from '../../engine/flow/deep-link-manager';
import type { ContactType } from '../../model/forms/contact-type';
import type { Contact } from './forms/controls';
import type { ResetRequests } from './forms/password-reset.component';

export type SocialButton = 'flogin' | 'glogin' | 'applelogin';

/** A code that the login page has had verified. */
export interface VerifiedData extends Partial<CodeVerification> {
  verificationCode?: string;
  otpType?: 'email' | 'phone';
}

/** What the register page finds in the state of its history entry. */
export interface RegisterState {
  email?: string | null;
  countryCode?: string | null;
  phone?: string | null;
  showReferralCode?: boolean;
  facebookId?: string | null;
  googleId?: string | null;
  appleId?: string | null;
  autoFillGender?: boolean;
  verifiedData?: VerifiedData;
}

/** The requests of signing in, and what the login pages share beside them. */
@Injectable({ providedIn: 'root' })
export class LoginService extends LoginRequests {
  private readonly injector = inject(Injector);
  private readonly routingService = inject(RoutingService);
  private readonly platformService = inject(PlatformService);
  private readonly settingManager = inject(SettingManager);
  private readonly deepLinkService = inject(DeepLinkService);
  private readonly roles = inject(LazyService);

  goRegister(
    email: string | null = null,
    countryCode: string | null = null,
    phone: string | null = null,
    showReferralCode = false,
    facebookId?: string | null,
    googleId?: string | null,
    appleId?: string | null,
    autoFillGender = false,
    verifiedData: VerifiedData | null = null,
    queryParams: Params = {},
  ): void {
    const state: RegisterState = {
      email,
      countryCode,
      phone,
      showReferralCode,
      facebookId,
      googleId,
      appleId,
      autoFillGender,
      ...(verifiedData?.member && { verifiedData }),
    };
    const extras = { state, queryParams: { ...queryParams } };
    this.routingService.navigateModal(loginPath(this.context, 'register'), {}, extras);
  }

  checkAccount(type: ContactType, { email, countryCode, phone }: Contact): Observable<AccountCheck> {
    return type === 'email' ? this.checkEmailAccount(email) : this.checkPhoneAccount(countryCode, phone);
  }

  sendLoginCode(
    type: ContactType,
    { email, countryCode, phone }: Contact,
    action?: string,
  ): Observable<unknown> {
    return type === 'email'
      ? this.resendEmailOtpForLogin(email, action)
      : this.resendSmsOtpForLogin(countryCode, phone, action);
  }

  verifyCode(
    type: ContactType,
    { email, countryCode, phone }: Contact,
    code: string,
    memberId?: number | string,
  ): Observable<CodeVerification> {
    return type === 'email'
      ? this.verifyEmailCode(email, code, memberId)
      : this.verifySmsCode(countryCode, phone, code, memberId);
  }

  passwordReset(type: string): ResetRequests {
    return {
      requestOtp: ({ email, countryCode, phone }) =>
        type === 'email' ? this.requestEmailOtp(email) : this.requestPhoneOtp(countryCode, phone),
      verifyByOtp: ({ email, ...phone }, code) =>
        this.verifyByOtp(type === 'email' ? { email } : phone, type, code),
      resetByOtp: (token, password, confirm) => this.resetByOtp(token, password, confirm),
    };
  }

  async getDisplaySocialLoginBtn(): Promise<SocialButton[]> {
    const buttons: SocialButton[] = [];
    if (this.offers('flogin', 'facebookClientId', 'app.enabledFacebookLogin')) buttons.push('flogin');
    if (this.offers('glogin', 'googleClientId', 'app.enabledGoogleLogin')) buttons.push('glogin');
    const wantsApple =
      this.platformService.isNative() && this.settingManager.get('app.enabledAppleLogin', false);
    if (wantsApple && (await this.injector.get(NativeAppleSignInService).isAvailable()))
      buttons.push('applelogin');
    return buttons;
  }

  /** Runs what links have asked for while nobody was signed in, such as redeeming a coupon code. */
  runDeeplinkAfterLoginSuccess(): void {
    const actions = this.deepLinkService.getOrderActionsByTarget(AFTER_LOGIN_SUCCESS_TARGET, true);
    // Running none would stop what still waits at the menu.
    if (!actions.length) return;
    const manager = this.roles.getService<DeepLinkManager>('DeepLinkManager');
    if (manager) manager.run(actions);
    else
      void import('../../engine/flow/deep-link-manager').then((m) =>
        this.injector.get(m.DeepLinkManager).run(actions),
      );
  }

  private offers(feature: string, clientId: string, shellSetting: Switch): boolean {
    const { brand, crm } = this.context;
    return (
      !!brand?.features?.includes(feature) &&
      !!crm?.[clientId] &&
      !navigator.userAgent.includes('AlipayClient') &&
      (!this.platformService.isNative() || !!this.settingManager.get(shellSetting, false))
    );
  }
}
