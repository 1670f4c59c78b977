import { inject } from '@angular/core';
import { FormControl, FormGroup, type ValidatorFn } from '@angular/forms';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import type { RequestParams } from '../../../core/http/request-builder';
import { passwordMatchValidator, regionPhoneValidator } from '../../../model/forms/member-validators';
import { AgreementService } from '../../../ui/services/agreement.service';
import { newPasswordControls } from '../forms/controls';
import { ProfileForm } from '../forms/profile-form';

/** The programme refuses addresses with a "+". */
export const noPlusValidator: ValidatorFn = ({ value }) =>
  String(value).includes('+') ? { email: true } : null;

const agreementDialog = {
  width: '700px',
  maxWidth: '100vw',
  height: 'min(100dvh, 700px)',
  disableClose: true,
};

/** What a new account needs, with or without a card: the brand's fields, a password and the consents. */
export class RegistrationForm {
  private readonly context = inject(AppContext);
  private readonly dialogService = inject(DialogService);
  private readonly agreementService = inject(AgreementService);
  private readonly activeAgreement = this.agreementService.agreementSorting('register', 'active');
  private isOpeningAgreements = false;

  readonly profile = new ProfileForm(this.context.form?.regFields, {
    purpose: 'register',
    prefilled: { countryCode: this.context.form?.countryCode },
    skipDay: false,
  });
  readonly passwords = new FormGroup(newPasswordControls(), passwordMatchValidator);
  readonly marketing = new FormControl(!!inject(SettingManager).get('marketingDefault', true));
  readonly group = new FormGroup({ profile: this.profile.group, passwords: this.passwords });

  constructor() {
    const { fields, group } = this.profile;
    for (const { input, name } of fields)
      if (input === 'email') group.controls[name].addValidators(noPlusValidator);
    if (group.get('countryCode')) group.addValidators(regionPhoneValidator);
  }

  values(): RequestParams {
    return { ...this.profile.values(), ...this.passwords.getRawValue(), marketing: this.marketing.value };
  }

  /** In a dialog: accepting them as a modal page would close the form. */
  async displayActiveAgreement(accepted: () => void): Promise<void> {
    if (this.isOpeningAgreements) return;
    this.isOpeningAgreements = true;
    await this.agreementService
      .showListofAgreementsWithComponent(
        this.dialogService,
        'register',
        this.activeAgreement,
        agreementDialog,
        accepted,
      )
      .finally(() => (this.isOpeningAgreements = false));
  }
}
