import { FormControl, type ValidatorFn, Validators } from '@angular/forms';
import type { FormFieldRecord } from '../../../model/forms/form-fields';
import { getCountryCallingCode, isPhoneOfCode } from '../../../model/forms/phone';
import {
  emailValidator,
  emojiValidator,
  isEmptyOrWhiteSpaceValidator,
} from '../../../model/forms/validators';
import { type EgiftCard, type ItemCustom, egiftRecord } from '../../../model/items/egift';

type TextControl = FormControl<string | null>;

/** Whom one voucher goes to. */
export interface Recipient {
  /** By the names of the fields, in their order. */
  controls: Record<string, TextControl>;
  selectedEgiftCard: EgiftCard | null;
}

const INPUTS = ['email', 'phone', 'textarea'];

const noWhiteSpaceValidator: ValidatorFn = ({ value }) =>
  (value as string | null)?.trim() ? null : { whitespace: true };

/** One sender, and a recipient for each voucher. */
export class EgiftForm {
  readonly egiftFields: FormFieldRecord[];
  readonly from: TextControl;
  egiftGroups: Recipient[];

  /** @param stored the record of an edited voucher, for the sender and the first recipient */
  constructor(
    fields: readonly FormFieldRecord[],
    private readonly countryCode?: string,
    stored: ItemCustom = {},
  ) {
    this.egiftFields = fields.filter(({ name, input = '' }) => name !== 'from' && INPUTS.includes(input));
    this.from = new FormControl(stored.fromName ?? '', [
      Validators.required,
      noWhiteSpaceValidator,
      emojiValidator,
    ]);
    this.egiftGroups = [this.createEgiftGroup(stored)];
  }

  /** Adds empty recipients until there is one for each voucher. */
  fillUpTo(vouchers: number): void {
    while (this.egiftGroups.length < vouchers) this.egiftGroups.push(this.createEgiftGroup());
  }

  removeField(index: number): void {
    this.egiftGroups.splice(index, 1);
  }

  /** The sender stays. */
  resetAndRestoreFields(vouchers: number): void {
    this.egiftGroups = [];
    this.fillUpTo(vouchers);
  }

  markAllAsTouched(): void {
    this.from.markAsTouched();
    for (const { controls } of this.egiftGroups)
      for (const control of Object.values(controls)) control.markAsTouched();
  }

  /** The sender's field belongs to no recipient. */
  findFirstInvalidControl(): { name: string; index?: number } | null {
    if (this.from.invalid) return { name: 'from' };
    for (const [index, { controls }] of this.egiftGroups.entries()) {
      const name = Object.keys(controls).find((each) => controls[each].invalid);
      if (name) return { name, index };
    }
    return null;
  }

  toRecords(): ItemCustom[] {
    return this.egiftGroups.map(({ controls: { email, phone, message }, selectedEgiftCard }) => {
      const recipient = {
        ...(email && { email: email.value }),
        ...(phone && { phone: phone.value }),
        countryCode: this.countryCode,
      };
      return egiftRecord(this.from.value ?? '', recipient, message?.value, selectedEgiftCard);
    });
  }

  private createEgiftGroup(stored: ItemCustom = {}): Recipient {
    const controls = this.egiftFields.map(
      (field) => [field.name, this.createControl(field, stored)] as const,
    );
    return { controls: Object.fromEntries(controls), selectedEgiftCard: stored.selectedEgiftCard ?? null };
  }

  private createControl({ name, input, required }: FormFieldRecord, stored: ItemCustom): TextControl {
    const control = (value: string | null | undefined, ...checks: ValidatorFn[]) =>
      new FormControl(value ?? null, required ? [Validators.required, ...checks] : checks);
    if (input === 'phone')
      return control(stored.recipient?.phone, ({ value }) => this.checkPhone(value as string));
    if (input === 'email')
      return control(stored.recipient?.email, Validators.email, emojiValidator, emailValidator);
    if (name === 'message') return control(stored.message?.[0], emojiValidator, isEmptyOrWhiteSpaceValidator);
    return control('', emojiValidator);
  }

  /** An empty field is no wrong number. */
  private checkPhone(phone: string | null): { phoneInvalid: true } | null {
    const countryCode = this.countryCode || `+${getCountryCallingCode()}`;
    return !phone || isPhoneOfCode(phone, countryCode) ? null : { phoneInvalid: true };
  }
}
