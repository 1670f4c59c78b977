import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import type { Address } from '../../model/member/member-records';
import { screenParts } from '../../ui/widgets/screen-parts';
import type { PinnedPlace } from '../map/places';
import { AddressFormComponent } from './address-form.component';

type AddressInput =
  { isEditAddress: false; editedAddress: PinnedPlace } | { isEditAddress: true; editedAddress: Address };

/** The address form as a dialog. It closes with an `AddressAnswer`, or with nothing. */
@Component({
  selector: 'app-delivery-add-new-address',
  imports: [AddressFormComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex max-h-[90dvh] flex-col bg-surface' },
  template: `
    <app-sub-bar
      customCloseLogic
      [back]="false"
      [title]="'directory.pages.delivery-add-address-page.title' | translate"
      (closed)="dialog.close()"
    />
    <app-address-form
      [place]="input.isEditAddress ? null : input.editedAddress"
      [edited]="input.isEditAddress ? input.editedAddress : undefined"
      (answered)="dialog.close($event)"
    />
  `,
})
export class DeliveryAddNewAddressComponent {
  protected readonly input = inject<AddressInput>(MAT_DIALOG_DATA);
  protected readonly dialog = inject(MatDialogRef);
}
