import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import {
  type AgreementKind,
  type AgreementRecord,
  AgreementService,
} from '../../../ui/services/agreement.service';
import { CheckoutState } from '../state/checkout-state';

/** What the guest agrees to before paying: by a link, by a tick, or on a screen of its own. */
@Injectable()
export class CheckoutAgreements {
  private readonly state = inject(CheckoutState);
  private readonly agreementService = inject(AgreementService);
  private readonly memberContext = inject(MemberContext);
  private readonly dialogService = inject(DialogService);
  private readonly translate = inject(TranslateService);

  agreementSorting(): void {
    const { state } = this;
    const storeId = state.navParams.get('storeId') as string | undefined;
    const find = (trigger: string, kind: AgreementKind) =>
      this.agreementService.agreementSorting(trigger, kind, state.orderContext.mode ?? '', storeId);
    state.passiveAgreement = find('pay', 'passive');
    state.activeAgreement = find('pay', 'active');
    state.passiveTickAgreement = find('pay', 'passiveTick');
    state.paymayaCardactiveAgreement = find('tokenize-card', 'active');
    this.agreementService.sessionSorting(state.activeAgreement, 'pay');
  }

  /** As the cart has kept them. */
  readTicks(): void {
    const { orderManager, passiveTickAgreement } = this.state;
    const agreed = orderManager.order?.wishes?.agreed;
    this.state.passiveTickMap = Object.fromEntries(
      passiveTickAgreement.map(({ id }) => [id, !!agreed?.[id]]),
    );
  }

  hasCheckbox(): boolean {
    const { acceptMarketingInPaymentPage, passiveTickAgreement } = this.state;
    return (acceptMarketingInPaymentPage && this.memberContext.isGuest()) || passiveTickAgreement.length > 0;
  }

  hasCompletedAgreementTick(): boolean {
    return this.state.passiveTickAgreement.every(({ id }) => this.state.passiveTickMap[id]);
  }

  tick({ id }: AgreementRecord, isAgreed: boolean): void {
    this.state.passiveTickMap[id] = isAgreed;
    this.state.orderManager.keepWishes({ agreed: this.state.passiveTickMap });
  }

  /** True when a tick is missing, and the guest has been told. */
  asksForTick(): boolean {
    if (this.hasCompletedAgreementTick()) return false;
    this.dialogService.showAlert(
      '',
      this.translate.instant('byod.pages.checkout-page.require-agreement-alert'),
    );
    return true;
  }

  /** For reading only. */
  agreementClicked(list: AgreementRecord[]): void {
    this.agreementService.showAgreement(list, 'pay');
  }

  askForCardAgreements(accepted: () => void): void {
    this.ask('tokenize-card', this.state.paymayaCardactiveAgreement, accepted);
  }

  askForPayAgreements(accepted: () => void): void {
    this.ask('pay', this.state.activeAgreement, accepted);
  }

  private ask(trigger: string, list: AgreementRecord[], accepted: () => void): void {
    this.agreementService.showListofAgreements(trigger, list, () => this.state.ended || accepted());
  }
}
