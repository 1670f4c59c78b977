import { Injectable, inject } from '@angular/core';
import { DirectoryContext } from '../../../core/context/directory-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { SavedAddresses } from '../../../directory/address/saved-addresses';
import type { Address } from '../../../model/member/member-records';
import { CheckoutState } from '../state/checkout-state';
import { ContactForm } from '../state/contact-form';

/** The note to the rider travels with the saved address, not with the order. */
@Injectable()
export class RiderNote {
  private readonly state = inject(CheckoutState);
  private readonly form = inject(ContactForm);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly savedAddresses = inject(SavedAddresses);
  private readonly dialogService = inject(DialogService);

  /** Read anew each time: the address dialog may have completed it. */
  get selectedAddress(): Address | undefined {
    return this.directoryContext.state?.deliveryAddress ?? undefined;
  }

  /** Once for each post of a delivery. The post doesn't wait for it, and it goes on when the page is left. */
  setDeliveryNote(): void {
    const address = this.getNote();
    if (!address?.id) return;
    this.savedAddresses.save(address, address.id).then(
      // By then the guest may be choosing for another order.
      (saved) => this.directoryContext.forgetAddress(address.id, saved),
      (error: unknown) => {
        this.dialogService.showError(error);
        // Telling the error has taken the overlay from the post.
        if (this.state.postingOrder) this.dialogService.superloading(true);
      },
    );
  }

  /** The address with what the field says, also nothing: the rider must not read the note of an earlier order. */
  private getNote(): Address | undefined {
    const note = this.form.userFormGroup.controls.notesToRider.value.trim();
    const address = this.selectedAddress;
    return address && (note || address.note) ? Object.assign(address, { note }) : undefined;
  }
}
