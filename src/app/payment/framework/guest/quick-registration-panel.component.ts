import { Component, inject, input, signal } from '@angular/core';
import { type FormGroup } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { BaseView } from '../../../ui/bases/base-view';
import { type AgreementRecord, AgreementService } from '../../../ui/services/agreement.service';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { QuickRegistration } from './quick-registration';

/** Under the contact form: the password of a new account, or of the one that the guest already has. */
@Component({
  selector: 'app-quick-registration-panel',
  imports: [MatCheckbox, fieldParts, screenParts],
  host: { class: 'mb-4 block border-t border-line pt-4' },
  templateUrl: './quick-registration-panel.component.html',
})
export class QuickRegistrationPanelComponent extends BaseView {
  readonly form = input.required<FormGroup>();

  protected readonly hide = signal(true);
  protected readonly passwordFields = [
    { name: 'password', label: 'pay.components.guest-info.create-password' },
    { name: 'confirm', label: 'pay.components.guest-info.reenter-password' },
  ];
  protected readonly passiveAgreement = this.findPassiveAgreements();

  private readonly agreementService = inject(AgreementService);
  private readonly quickRegistration = inject(QuickRegistration);

  protected showAgreement(agreement: AgreementRecord): void {
    this.agreementService.showAgreement([agreement], 'register');
  }

  /** "A, B & C" */
  protected separatorAfter(index: number): string {
    const following = this.passiveAgreement.length - 1 - index;
    return following > 1 ? ', ' : following ? ' & ' : '';
  }

  protected forgotPasswordClicked(): void {
    const type = this.quickRegistration.crmVerificationType;
    const account = { type, ...this.quickRegistration.identity(this.form()) };
    this.routingService.navigateModal(`crm/brand/${this.context.brandId}/login/reset`, account);
  }

  /** Only those that name this store. */
  private findPassiveAgreements(): AgreementRecord[] {
    const storeId = String(this.navParams.get('storeId'));
    return (this.context.agreements ?? []).filter(
      ({ trigger, enabled, passive, storeIds }) =>
        enabled && passive && trigger?.includes('register') && storeIds?.some((id) => String(id) === storeId),
    );
  }
}
