import { Directive, inject } from '@angular/core';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import { BasePage } from '../../../ui/bases/base-page';
import { KesmirelLoginService } from './kesmirel-login.service';
import { KesmirelRoutingService } from './kesmirel-routing.service';

/** Base of the outside programme's login pages. */
@Directive()
export abstract class NorvessaBasePage extends BasePage {
  protected readonly kesmirelRoutingService = inject(KesmirelRoutingService);
  protected readonly kesmirelLoginService = inject(KesmirelLoginService);
  protected readonly memberContextManager = inject(MemberContextManager);

  crmHasFeature(name: string): boolean {
    return !!this.memberContext.crm?.features?.includes(name);
  }

  /** The profile opens once `leave` has ended: above a login, coming back would send the member home. */
  displayFillProfileAlert(otherwise?: () => unknown, leave?: () => Promise<void>): void {
    const fillProfile = async () => {
      await leave?.();
      this.kesmirelRoutingService.goFillProfile();
    };
    this.dialogService
      .showConfirm('', 'crm.reward.need-fill-profile-msg', { okText: 'crm.reward.fill-profile-btn' })
      .subscribe((answer) => void (answer === 'confirm' ? fillProfile() : otherwise?.()));
  }
}
