import { inject } from '@angular/core';
import { CheckoutState } from './checkout-state';
import { ContactForm } from './contact-form';

/** What the guest tells the store and the rider comes back with its cart. */
export class Remarks {
  private readonly state = inject(CheckoutState);
  private readonly form = inject(ContactForm).userFormGroup;

  constructor() {
    const { note, additionalDetails, notesToRider } = this.state.orderManager.order?.wishes ?? {};
    if (note === undefined) return;
    this.state.note = note;
    this.form.patchValue({ additionalDetails, notesToRider });
  }

  keep(): void {
    const { additionalDetails, notesToRider } = this.form.getRawValue();
    const { note, orderManager } = this.state;
    orderManager.keepWishes({ note, additionalDetails, notesToRider });
  }
}
