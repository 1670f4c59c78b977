import { inject } from '@angular/core';
import { type Observable, catchError, map, of, switchMap } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import { NativeAppleSignInService } from '../../../device/native/native-apple-sign-in.service';
import type { Member, Membership } from '../../../model/member/member';
import { AgreementService } from '../../../ui/services/agreement.service';
import { AfterLogin } from '../after-login';
import { BlockingRequest } from '../forms/blocking-request';
import { ModalVisit } from '../forms/modal-visit';
import { LoginService } from '../login.service';
import { MemberService } from '../member.service';

/**
 * Turns an account of Google, Facebook or Apple into a member with a membership. The new session goes along as a header and becomes
 * the current one only with its member: whoever turns back on the way is still the guest from before.
 */
export class SocialSignIn {
  readonly request = new BlockingRequest();

  private readonly context = inject(AppContext);
  private readonly memberService = inject(MemberService);
  private readonly loginService = inject(LoginService);
  private readonly memberContextManager = inject(MemberContextManager);
  private readonly agreementService = inject(AgreementService);
  private readonly apple = inject(NativeAppleSignInService);
  private readonly afterLogin = inject(AfterLogin);
  private readonly visit = new ModalVisit();

  /** A callback, since the agreements take the place of the page that would listen to an output. */
  constructor(private readonly successLogin: (hasLeft: boolean) => void) {}

  facebookLogin(facebookId: string, token: string): void {
    const { store, brand } = this.context;
    this.start(
      this.memberService.FBloginOrRegistration(
        facebookId,
        token,
        true,
        this.crmId,
        store?.id,
        brand?.id,
        false,
      ),
    );
  }

  googleLogin(googleId: string, token: string): void {
    this.start(this.memberService.googleLogin(googleId, token, this.crmId, this.context.brandId));
  }

  appleLogin(appleId?: string, token?: string, authCode?: string): void {
    const { brandId } = this.context;
    this.start(
      this.memberService.appleLogin(appleId, token, authCode, this.apple.appId, this.crmId, brandId, false),
    );
  }

  private get crmId(): number | string | undefined {
    return this.context.crm?.id ?? this.context.brandId;
  }

  private start(login: Observable<Member>): void {
    if (this.request.isBusy) return;
    const hasLeft = this.visit.watch();
    this.request.ask(login, hasLeft, (member) => this.loginProcess(member, hasLeft));
  }

  private loginProcess(member: Member, hasLeft: () => boolean): void {
    if (!member.sessionId) return this.afterLogin.showLoginFailed();
    this.request.ask(this.loginService.checkMembership(member.sessionId), hasLeft, (memberships) => {
      if (memberships?.length) return this.finish(member, of(memberships[0]));
      this.agreementService.showListofAgreements(
        'register',
        this.agreementService.agreementSorting('register', 'active'),
        (answer) => this.join(member, !!answer?.marketing),
        undefined,
        { data: { showMarketingOpt: true } },
      );
    });
  }

  private join(member: Member, marketing: boolean): void {
    const joined = this.loginService.joinMembership(this.context.brandId, marketing, null, member.sessionId);
    this.finish(member, joined.pipe(map((answer) => answer?.membership)));
  }

  private finish(member: Member, membership: Observable<Membership | undefined>): void {
    const check = this.loginService.check(member.sessionId).pipe(catchError(() => of(null)));
    const facts = membership.pipe(
      switchMap((membership) =>
        check.pipe(map((answer) => Object.assign(member, { membership, flow: answer?.flow ?? member.flow }))),
      ),
    );
    const hasLeft = this.visit.watch();
    this.request.send(this.memberContextManager.signInBy(facts), (signedIn) =>
      signedIn ? this.successLogin(hasLeft()) : hasLeft() || this.afterLogin.showLoginFailed(),
    );
  }
}
