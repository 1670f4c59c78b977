import { Injectable, inject } from '@angular/core';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { loginPath } from '../../../core/routing/login-path';
import { LoginService } from '../login.service';

/** The ways that differ for the outside programme. Its login paths name no flavour: the login's routes lead on. */
@Injectable({ providedIn: 'root' })
export class KesmirelRoutingService extends CrmRoutingService {
  private readonly loginService = inject(LoginService);

  override goRegister(...account: Parameters<CrmRoutingService['goRegister']>): void {
    if (!this.member.brandId && !this.member.groupId) return;
    // The input of a modal is none for the query, which comes last there.
    this.loginService.goRegister(...(account.slice(0, 9) as Parameters<LoginService['goRegister']>));
  }

  override goFillProfile(): void {
    this.routingService.navigateModal(loginPath(this.member, 'fill'));
  }

  override goEditProfile(): void {
    this.openGroupModal('membership/edit');
  }
}
