import { inject } from '@angular/core';
import { ConfigService } from '../../../core/config/config.service';
import { remarksKey } from '../../../core/context/app-context';
import { CheckoutState } from './checkout-state';
import { ContactForm } from './contact-form';

interface KeptRemarks {
  cartId?: string;
  note: string | null;
  additionalDetails: string;
  notesToRider: string;
}

/** What the guest tells the store and the rider comes back with its cart: who has named an allergy once doesn't look for it again. */
export class Remarks {
  private readonly state = inject(CheckoutState);
  private readonly form = inject(ContactForm).userFormGroup;
  private readonly configService = inject(ConfigService);

  constructor() {
    const kept = this.configService.getLocal<KeptRemarks>(remarksKey);
    if (!kept?.cartId || kept.cartId !== this.cartId) return;
    this.state.note = kept.note;
    this.form.patchValue(kept);
  }

  keep(): void {
    const { additionalDetails, notesToRider } = this.form.getRawValue();
    const { cartId, state } = this;
    const kept: KeptRemarks = { cartId, note: state.note, additionalDetails, notesToRider };
    this.configService.setLocal(remarksKey, kept);
  }

  private get cartId(): string | undefined {
    return this.state.orderManager.order?.cartId;
  }
}
