import { Injectable, inject } from '@angular/core';
import { finalize } from 'rxjs';
import { SettingManager } from '../../../core/config/setting-manager';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import type { Member } from '../../../model/member/member';
import { AgreementService } from '../../../ui/services/agreement.service';
import { ProfileForm } from './profile-form';

/** These are the member's own, also where the membership has a field of the same name. */
const ownFields = [
  ...['firstName', 'lastName', 'phone', 'email', 'birthdate', 'gender'],
  ...['livingDistrict', 'workingDistrict', 'education', 'occupation', 'language'],
];

/** What the pages that change a member's profile share. */
@Injectable({ providedIn: 'root' })
export class ProfileEditing {
  /** What a member has typed before the session ended. */
  unsaved?: { profile: ProfileForm; member: Member | null };

  private readonly context = inject(MemberContext);
  private readonly settingManager = inject(SettingManager);
  private readonly dialogService = inject(DialogService);
  private readonly agreementService = inject(AgreementService);
  private isAsking = false;

  get canDelete(): boolean {
    return !!this.context.crm?.features?.includes('account-deletion');
  }

  generateForm(): ProfileForm {
    const { form, membership } = this.context;
    const member: Record<string, unknown> = { ...this.context.member };
    const prefilled = { ...member, ...membership };
    for (const name of ownFields) prefilled[name] = member[name];
    prefilled['countryCode'] = member['countryCode'] || form?.countryCode;
    return new ProfileForm(form?.regFields, {
      purpose: 'edit',
      prefilled,
      skipDay: this.settingManager.get('crm.datePickerSkipDay', true),
      maxCharName: this.settingManager.get('maxCharName', null),
    });
  }

  /** Only for the member who has typed it, and once. */
  takeUnsaved(): ProfileForm | undefined {
    const { profile, member = null } = this.unsaved ?? {};
    this.unsaved = undefined;
    return this.context.isCurrent(member) ? profile : undefined;
  }

  /** Asks first when fields have been filled that can't be changed again. */
  confirmOneTimeFields(form: ProfileForm, save: () => void): void {
    const touched = form.oneTimeFields.filter(({ name }) => form.group.controls[name].touched);
    if (!touched.length) return save();
    if (this.isAsking) return;
    this.isAsking = true;
    const titles = touched.map((field) => field[`title_${this.context.userLang}`] ?? field.title).join(', ');
    this.dialogService
      .showConfirm('', `${titles}\n${this.dialogService.text('crm.membership.edit-profile.save-warning')}`)
      .pipe(finalize(() => (this.isAsking = false)))
      .subscribe((answer) => answer === 'confirm' && save());
  }

  /** Has the agreements of deleting an account accepted. */
  askToDelete(accepted: () => void, wentBack?: () => void): void {
    const list = this.agreementService.agreementSorting('delete-member', 'active');
    this.agreementService.showListofAgreements('delete-member', list, accepted, wentBack);
  }
}
