import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { callingCodes } from '../../../model/forms/form-fields';
import { CallingCodeComponent } from '../../../payment/framework/guest/calling-code.component';
import { FormErrorMessagePipe } from '../../../ui/formatters/form-error-message.pipe';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { CheckoutState } from '../state/checkout-state';
import { ContactForm } from '../state/contact-form';

/** Who orders and how to reach them. It has no submit button: a key on the keyboard must never place an order. */
@Component({
  selector: 'app-contact-fields',
  imports: [CallingCodeComponent, FormErrorMessagePipe, TranslatePipe, fieldParts],
  host: { class: 'block' },
  templateUrl: './contact-fields.component.html',
})
export class ContactFieldsComponent {
  protected readonly state = inject(CheckoutState);
  protected readonly form = inject(ContactForm);
  protected readonly countryCodes = callingCodes(inject(AppContext).form);
  protected readonly isSearchable = inject(SettingManager).get('showAdvanceCountryCodeSelection', false);

  /** Of several errors one is told: the first by name. */
  protected errorKey(field: string): string | undefined {
    const [error] = Object.keys(this.form.userFormGroup.get(field)?.errors ?? {}).sort();
    return error && `pay.components.${error}-invalid`;
  }
}
