import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { loginPath } from '../../../core/routing/login-path';
import type { NavParams } from '../../../core/routing/nav-params';
import { RoutingService } from '../../../core/routing/routing.service';
import { withoutQuery } from '../../../core/routing/url-params';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import type { CrmHomeOrigin } from '../../../ui/widgets/account/crm-home-target';
import { AfterLogin, pathInApp } from '../after-login';
import { LoginService } from '../login.service';

/** The ways out of the login page. It reads the page's parameters at once: an agreement may have closed the page by the time. */
export class LoginExit {
  /** The page that the guest was on the way to. */
  readonly returnUrl?: string;
  /** Where the login was opened, for the analytics. */
  readonly from: string;

  private readonly context = inject(AppContext);
  private readonly memberContext = inject(MemberContext);
  private readonly routingService = inject(RoutingService);
  private readonly dialogService = inject(DialogService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly loginService = inject(LoginService);
  private readonly afterLogin = inject(AfterLogin);
  private readonly address = inject(Router).url;
  private readonly origin: CrmHomeOrigin;

  constructor(params: NavParams) {
    this.returnUrl = pathInApp(params.get('returnUrl'));
    this.from =
      params.get('from') ?? withoutQuery(this.address).slice(1).replace('(modal:', '/').split('/')[0];
    const isConfirmed = (flag: string) => String(params.input?.[flag] ?? params.get(flag) ?? true) === 'true';
    const { storeId = this.context.storeId, mode } = params.route?.snapshot.params ?? {};
    this.origin = {
      storeId: isConfirmed('confirmedStore') ? storeId : undefined,
      mode: isConfirmed('confirmedMode') ? mode : undefined,
      addressBrand: this.routingService.getNavParams(this.address, 'brand'),
      inApp: false,
    };
  }

  continueAsGuest(): void {
    this.afterLogin.continueAsGuest();
  }

  successSocialLogin(loginType: string, hasLeft: boolean): void {
    const isAtHome = withoutQuery(this.address).includes('home');
    this.memberContext.returnUrl = isAtHome ? undefined : this.afterLogin.pageBelow;
    this.processAfterLogin(loginType, hasLeft);
  }

  /** A guest who has gone elsewhere while the answer was on its way stays there. */
  processAfterLogin(loginType: string, hasLeft = false): void {
    this.afterLogin.registerPushToken();
    this.analyticsService.trackLogin(loginType, this.from);
    if (!hasLeft && this.memberContext.loginFlow.includes('login') && this.memberContext.isLimitedMember())
      return this.askToFillProfile();
    if (!hasLeft) void this.navigateAfterLogin();
    this.memberContext.setCheckFillProfilOnHomeAgain(true);
  }

  private askToFillProfile(): void {
    this.dialogService
      .showConfirm('', 'crm.reward.need-fill-profile-msg', { okText: 'crm.reward.fill-profile-btn' })
      .subscribe((answer) => void (answer === 'confirm' ? this.goFillProfile() : this.navigateAfterLogin()));
  }

  /** Not above the login: coming back to that one would send the member home. */
  private async goFillProfile(): Promise<void> {
    await this.leave();
    this.routingService.navigateModal(loginPath(this.context, 'fill'), { replaceUrl: true });
  }

  private async navigateAfterLogin(): Promise<void> {
    if (await this.leave()) this.loginService.runDeeplinkAfterLoginSuccess();
  }

  /** False for the way from the welcome page, on which no link's action is run. */
  private async leave(): Promise<boolean> {
    const target = this.afterLogin.targetOf(this.returnUrl);
    await this.afterLogin.open(target, this.origin);
    return !this.afterLogin.isWelcome(target);
  }
}
