import { Injectable, Injector, inject } from '@angular/core';
import { FillProfilePrompt } from '../core/context/fill-profile-prompt';

/** Loads the member side's ways when a member has to complete the profile. */
@Injectable({ providedIn: 'root' })
export class FillProfileQuestion extends FillProfilePrompt {
  private readonly injector = inject(Injector);

  override showFillProfileConfirm(message?: string): void {
    void import('../core/member/crm-routing.service').then(({ CrmRoutingService }) =>
      this.injector.get(CrmRoutingService).showFillProfileConfirm(message),
    );
  }
}
