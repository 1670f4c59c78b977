import { Injectable } from '@angular/core';
import { CrmRoutingService } from '../../core/member/crm-routing.service';

type Registration = Parameters<CrmRoutingService['goRegister']>;

/** For pages of the brand's own, whose login stands below the member pages. The standard pages keep the main service. */
@Injectable()
export class KesmirelRoutingService extends CrmRoutingService {
  override goLogin(): void {
    this.routingService.navigateModal(this.brandPath('login'));
  }

  override goFillProfile(): void {
    this.routingService.navigateModal(this.brandPath('login/fill'), { replaceUrl: true });
  }

  override goEditProfile(): void {
    this.openGroupModal('membership/edit');
  }

  /** The last argument, the modal's input, is not handed on. */
  override goRegister(...values: Registration): void {
    super.goRegister(...(values.slice(0, 9) as Registration));
  }
}
