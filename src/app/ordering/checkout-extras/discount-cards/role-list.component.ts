import { Component, inject } from '@angular/core';
import type { ErrorStateMatcher } from '@angular/material/core';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RadioKeysDirective } from '../../../ui/behaviours/radio-keys.directive';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { type Card, CardForm } from './card-form';
import { IdPhotoUpload } from './id-photo-upload';
import { IdPhotoComponent } from './id-photo.component';
import { type CardDiscount, isFor, type Role, roleLabels } from './role-entries';

/** The layout of the discount cards with a row for each role; the cards stand under the chosen one. */
@Component({
  selector: 'app-discount-role-list',
  imports: [IdPhotoComponent, fieldParts, screenParts],
  providers: [IdPhotoUpload],
  hostDirectives: [RadioKeysDirective],
  host: { class: 'block', role: 'radiogroup' },
  templateUrl: './role-list.component.html',
})
export class RoleListComponent {
  protected readonly form = inject(CardForm);
  protected readonly roleLabels = roleLabels;
  protected readonly fields = ['name', 'number'] as const;
  /** A wrong letter is pointed out at once, an empty field only once it was left. */
  protected readonly matcher: ErrorStateMatcher = {
    isErrorState: (control) => !!control?.invalid && (control.touched || !control.hasError('required')),
  };

  private readonly upload = inject(IdPhotoUpload);
  private readonly dialogService = inject(DialogService);

  protected selectRoleFun(role: Role): void {
    const { selectedRole, cards } = this.form;
    if (role === selectedRole) return;
    const first = cards.value[0];
    if (!selectedRole || !(first?.name || first?.number || first?.imageId)) return this.form.setRole(role);
    this.dialogService.showConfirmCancle(
      'byod.dialogs.ph-discount-dialog.confirmation',
      this.dialogService.text('byod.dialogs.ph-discount-dialog.remove-discounts', {
        card: this.shortLabel(),
      }),
      {
        cancelText: 'byod.dialogs.ph-discount-dialog.cancel',
        okText: 'byod.dialogs.ph-discount-dialog.proceed',
        panelClass: 'custom-modalbox',
        callback: (answer) => {
          if (answer !== 'OK') return;
          for (const card of cards.controls) this.upload.removeUploaded(card);
          this.form.startOver(role);
        },
      },
    );
  }

  protected showAddAnotherCard(): boolean {
    const { cards, maxApplication, showUploadImage } = this.form;
    const last = cards.value.at(-1);
    const isFilled = !!last?.name && !!last.number && (!showUploadImage || (!!last.role && !!last.imageId));
    return isFilled && maxApplication > cards.length;
  }

  protected hideCardContent(card: Card): void {
    card.patchValue({ iShow: !card.value.iShow });
  }

  protected clearFormData(card: Card): void {
    card.patchValue({ name: '', number: '' });
    this.upload.removeUploaded(card);
  }

  protected removeSkill(index: number): void {
    this.upload.removeUploaded(this.form.cards.at(index));
    this.form.deleteCardField(index);
    this.form.cards.controls.at(-1)?.patchValue({ iShow: true });
  }

  protected roleOf(entry: CardDiscount): Role {
    return isFor(entry, 'elder') ? 'elder' : 'disability';
  }

  protected titleOf(card: Card, index: number): string {
    const max = this.form.maxApplication;
    return max < 1 ? '' : card.value.name || this.shortLabel() + (max > 1 ? ` ${index + 1}` : '');
  }

  protected shortLabel(): string {
    return this.dialogService.text(
      this.form.selectedRole === 'elder'
        ? 'byod.dialogs.ph-discount-dialog.senior-discount'
        : 'byod.dialogs.ph-discount-dialog.person-with-disability',
    );
  }
}
