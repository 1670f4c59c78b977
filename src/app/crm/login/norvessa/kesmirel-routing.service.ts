import { Injectable, inject } from '@angular/core';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { loginPath } from '../../../core/routing/login-path';
import { LoginService, type VerifiedData } from '../login.service';

/** The ways that differ for the outside programme. Its login paths name no flavour: the login's routes lead on. */
@Injectable({ providedIn: 'root' })
export class KesmirelRoutingService extends CrmRoutingService {
  private readonly loginService = inject(LoginService);

  override goRegister(
    ...[
      email,
      countryCode,
      phone,
      showReferralCode,
      facebookId,
      googleId,
      appleId,
      autoFillGender,
      verifiedData,
    ]: Parameters<CrmRoutingService['goRegister']>
  ): void {
    if (!this.member.brandId && !this.member.groupId) return;
    const socialIds = [facebookId, googleId, appleId] as const;
    this.loginService.goRegister(
      email,
      countryCode,
      phone,
      showReferralCode,
      ...socialIds,
      autoFillGender,
      verifiedData as VerifiedData,
    );
  }

  override goFillProfile(): void {
    this.routingService.navigateModal(loginPath(this.member, 'fill'));
  }

  override goEditProfile(): void {
    this.openGroupModal('membership/edit');
  }
}
