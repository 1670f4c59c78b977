import { Component, ElementRef, type OnDestroy, afterNextRender, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { RequestParams } from '../../../core/http/request-builder';
import type { AccountCheck } from '../../../core/member/login-requests';
import { findAwaitedCode } from '../../../core/routing/awaited-code';
import { loginPath } from '../../../core/routing/login-path';
import type { ContactType } from '../../../model/forms/contact-type';
import type { Member } from '../../../model/member/member';
import { VallescaLoginButtonComponent } from '../../../ui/widgets/account/vallesca-login-button.component';
import { AfterLogin, pathInApp } from '../after-login';
import {
  isLoginAndVerifyOrFillProfileFlow,
  isVerifyOrFillProfileFlow,
  stepAfterCheck,
} from '../forms/account-check';
import { loginChannelsOf } from '../forms/controls';
import { LoginAttempt } from '../forms/login-attempt';
import { loginParts } from '../forms/login-parts';
import { MarketingTickComponent } from '../forms/marketing-tick.component';
import { ModalVisit, keptForVisit } from '../forms/modal-visit';
import type { VerifiedData } from '../login.service';
import { LoginEntries } from './login-entries';
import { NorvessaBasePage } from './norvessa-base-page';

/** As long as a phone's keyboard takes to come up. */
const KEYBOARD_DELAY = 1000;

/** Asks the outside programme about an account, then signs it in, has it verified or leads to the registration. */
@Component({
  selector: 'app-norvessa-login-page',
  imports: [MarketingTickComponent, VallescaLoginButtonComponent, loginParts],
  host: { class: 'block h-full' },
  templateUrl: './norvessa-login-page.component.html',
  styles: `
    @media (max-width: 599.98px) {
      .enter-pw {
        width: 9rem;
      }
    }
  `,
})
export class NorvessaLoginPageComponent extends NorvessaBasePage implements OnDestroy {
  private readonly afterLogin = inject(AfterLogin);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly attempt = new LoginAttempt();
  private readonly request = this.attempt.request;
  private readonly visit = new ModalVisit();
  private readonly returnUrl = pathInApp(this.navParams.get('returnUrl'));
  private isDone = false;
  /** Signed in with this account, but the join has failed. */
  private unjoined?: { account: string; member: Member };
  private scrollTimer?: ReturnType<typeof setTimeout>;

  protected readonly options: { hideLoginTabbar: boolean; initLoginType: string; autoFillGender?: boolean } =
    {
      hideLoginTabbar: this.getSetting('crm.hideLoginTabbar', false),
      initLoginType: this.getSetting('crm.initLoginType', 'email'),
      ...this.route.snapshot.data['options'],
    };
  protected readonly tabs = this.findTabs();
  protected readonly tabLabels = { email: 'crm.login.login-page.email', phone: 'crm.login.login-page.phone' };

  readonly entries = keptForVisit(LoginEntries, () => {
    const asked = this.options.initLoginType === 'email' ? 'email' : 'phone';
    const entries = new LoginEntries(
      this.tabs.length > 1 ? asked : this.tabs[0],
      this.isGoToStage2Directly(),
    );
    const { contact, check } = findAwaitedCode(this.context.brandId) ?? {};
    if (contact && check) {
      entries.loginType = 'email' in contact ? 'email' : 'phone';
      entries.form.patchValue(contact);
      this.takeCheck(check, entries);
      entries.codeSentTo.set(entries.account);
    }
    return entries;
  });

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    clearTimeout(this.scrollTimer);
  }

  checkMembership(): void {
    const { entries } = this;
    if (!entries.confirmContact()) return;
    const { account, contact, loginType } = entries;
    this.request.ask(
      this.kesmirelLoginService.checkAccount(loginType, contact),
      this.visit.watch(),
      (answer) => account !== entries.account || this.followCheck(answer ?? {}),
    );
  }

  loginSubmitted(): void {
    if (this.request.isBusy || this.isDone) return;
    this.memberContext.returnUrl = this.afterLogin.pageBelow;
    const { checked } = this.entries;
    if (checked && isVerifyOrFillProfileFlow(checked.flow)) return this.fillProfileFlow();
    const { unjoined } = this;
    if (unjoined?.account === this.entries.account && this.memberContext.isCurrent(unjoined.member))
      return this.joinAgain();
    this.attempt.signIn(
      this.dataService
        .postWithParams<Member | null>('/api/v1/store/login.json', this.loginFields())
        .pipe(tap((member) => member && (member.flow ??= checked?.flow.join()))),
      (member, hasLeft) =>
        checked?.isNewMembership ? this.join(member, hasLeft) : this.processAfterLogin(hasLeft()),
    );
  }

  protected isGoToStage2Directly(): boolean {
    return ['brevmark', 'norvessa'].includes(this.context.crm?.type ?? '');
  }

  protected containsChannel(channel: string): boolean {
    return loginChannelsOf(this.context.crm).includes(channel);
  }

  protected submit(): void {
    if (this.entries.stage() === 1) this.checkMembership();
    else this.loginSubmitted();
  }

  protected goRegister(verifiedData?: VerifiedData): void {
    const { email, countryCode, phone } = this.entries.contact;
    // A new member, too, goes on to the page that was asked for, or back to the one below.
    this.memberContext.returnUrl = this.returnUrl ?? this.afterLogin.pageBelow;
    const isEmail = this.entries.loginType === 'email';
    this.kesmirelRoutingService.goRegister(
      isEmail ? email : undefined,
      isEmail ? undefined : countryCode,
      isEmail ? undefined : phone,
      false,
      undefined,
      undefined,
      undefined,
      this.options.autoFillGender,
      verifiedData,
    );
  }

  protected goReset(): void {
    const { loginType: type, contact, secrets } = this.entries;
    const { email, ...phone } = contact;
    secrets.password.reset();
    const account = { type, ...(type === 'email' ? { email } : phone) };
    this.routingService.navigateModal(loginPath(this.context, 'norvessa/reset'), {
      aboveLogin: true,
      ...account,
    });
  }

  /** Moves the logo out of the way, so that the first or the second field stands above the keyboard. */
  protected scrollTo(field: 1 | 2): void {
    clearTimeout(this.scrollTimer);
    this.scrollTimer = setTimeout(() => {
      const logo = this.host.querySelector<HTMLElement>('#brand-logo');
      const content = logo?.closest('.ui-body');
      if (logo && content) content.scrollTop = logo.offsetHeight + (field === 1 ? 50 : 80);
    }, KEYBOARD_DELAY);
  }

  private findTabs(): ContactType[] {
    if (this.getSetting('hideLoginPagePhoneInput', false)) return ['email'];
    return this.getSetting('hideLoginPageEmailInput', false) ? ['phone'] : ['email', 'phone'];
  }

  private followCheck(check: AccountCheck): void {
    if (check.exist?.membership === false && !this.memberContext.canRegister())
      return void this.dialogService.showAlert('', 'crm.login.login-page.register-closed');
    const step = this.takeCheck(check, this.entries);
    if (step === 'register') return this.goRegister();
    afterNextRender(() => this.host.querySelector<HTMLElement>('.secret input')?.focus(), {
      injector: this.injector,
    });
    if (step === 'verify' || this.containsChannel('otp')) this.sendCode(check);
  }

  private takeCheck({ exist, flow: steps }: AccountCheck, entries: LoginEntries) {
    const isNew = exist?.membership === false && !!exist[entries.loginType];
    const flow = entries.noteCheck(steps ? steps.split(',') : undefined, isNew);
    this.memberContext.loginFlow = flow;
    const step = stepAfterCheck(exist, entries.loginType, flow);
    if (step !== 'register') entries.enter(step === 'verify' ? 3 : 2);
    return step;
  }

  private sendCode(check: AccountCheck): void {
    const { account, contact, loginType, codeSentTo } = this.entries;
    this.request.ask(this.kesmirelLoginService.sendLoginCode(loginType, contact), this.visit.watch(), () => {
      codeSentTo.set(account);
      const { email, countryCode, phone } = contact;
      const to = loginType === 'email' ? { email } : { countryCode, phone };
      this.visit.awaitCode(this.context.brandId, to, check);
    });
  }

  private loginFields(): RequestParams {
    const { loginType, contact, secrets } = this.entries;
    const { email, countryCode, phone } = contact;
    const ids = { brandId: this.context.brand?.id, groupId: this.context.group?.id };
    if (this.containsChannel('otp')) {
      const otp = secrets.verificationCode.value.trim();
      return { ...(loginType === 'email' ? { email } : { phone, countryCode }), type: 'otp', otp, ...ids };
    }
    const account = loginType === 'email' ? { username: email } : { username: phone, countryCode };
    return { ...account, password: secrets.password.value, type: 'crm', ...ids };
  }

  /** After a failure the page stays, and its button joins once more. */
  private join(member: Member, hasLeft: () => boolean): void {
    const { account, recieveBrandInfo, referralCode } = this.entries;
    this.unjoined = { account, member };
    const id = this.context.brand?.id ?? this.context.group?.id;
    const referral = this.crmHasFeature('referral') ? referralCode.value : null;
    this.request.send(
      this.kesmirelLoginService.joinMembership(id, recieveBrandInfo.value, referral),
      (answer) => {
        const joined = { ...member, membership: answer?.membership } as Member;
        if (this.memberContextManager.updateMemberData(joined)) this.processAfterLogin(hasLeft());
      },
      (error) => this.dialogService.showError(error),
    );
  }

  /** The answer alone may have been lost: a code works only once, and a second join would count twice. */
  private joinAgain(): void {
    const hasLeft = this.visit.watch();
    this.request.send(
      this.memberContextManager.refreshMember({ brandId: this.context.brand?.id }),
      (member) => {
        if (member?.membership) this.processAfterLogin(hasLeft());
        else if (member) this.join(member, hasLeft);
      },
      (error) => this.dialogService.showError(error),
    );
  }

  /** An account that was never completed proves its contact, and finishes on the register page. */
  private fillProfileFlow(): void {
    const { contact, loginType: otpType, secrets } = this.entries;
    const verificationCode = secrets.verificationCode.value.trim();
    this.request.ask(
      this.kesmirelLoginService.verifyCode(otpType, contact, verificationCode),
      this.visit.watch(),
      (answer) => this.goRegister({ ...answer, verificationCode, otpType }),
      (error) => this.afterLogin.showVerifyFailed(error),
    );
  }

  /** A guest who has gone elsewhere while the answer was on its way stays there. */
  private processAfterLogin(hasLeft: boolean): void {
    const flow = this.entries.checked?.flow ?? this.memberContext.loginFlow;
    this.isDone = true;
    this.afterLogin.registerPushToken();
    this.analyticsService.trackLogin(this.entries.loginType);
    if (hasLeft) return;
    const navigateAfterLogin = () => this.afterLogin.open(this.afterLogin.targetOf(this.returnUrl));
    if (isLoginAndVerifyOrFillProfileFlow(flow) && this.memberContext.isLimitedMember())
      this.displayFillProfileAlert(navigateAfterLogin, navigateAfterLogin);
    else void navigateAfterLogin();
  }
}
