import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { MemberContext } from '../../../core/context/member-context';
import { loginPath } from '../../../core/routing/login-path';
import { AfterLogin } from '../../login/after-login';
import { GuardDetour } from '../../shell/guard-detour';

/** Ordering is for members, and for guests who have seen the login and chosen to go on without it. */
@Injectable({ providedIn: 'root' })
export class OrderingMemberGuard {
  private readonly context = inject(MemberContext);
  private readonly detour = inject(GuardDetour);
  private readonly afterLogin = inject(AfterLogin);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    const { context } = this;
    if ((context.member && context.membership) || context.continueAsGuest) return true;
    context.returnUrl = url;
    const callback = () => context.continueAsGuest && void this.afterLogin.open(url);
    this.detour.open(loginPath(context), { callback }, { state: { returnUrl: url, allowSkip: true } });
    return false;
  }
}
