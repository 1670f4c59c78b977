/*
 * Builds the address form from the fields that the brand defines and saves what is entered. With
 * autofill fields there are two stages: `isLookup` starts as true, the small form is sent, and its
 * answer fills the full form. `submit` chooses the stage, and both requests go through `send`. A
 * saved address ends in `closeAddAddress`, which tells the parent to show the delivery mode.
 */
import { Component, DestroyRef, type OnInit, inject, output, signal } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, defer, finalize, of, switchMap } from 'rxjs';
import { DELIVERY } from '../../../core/context/directory-context';
import { SavedAddresses } from '../../../directory/address/saved-addresses';
import { DirectoryService } from '../../../directory/directory.service';
import type { FormFieldRecord } from '../../../model/forms/form-fields';
import { FormTranslatePipe } from '../../../ui/formatters/form-translate.pipe';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { BlockingRequest } from '../../login/forms/blocking-request';
import { BackButtonComponent } from '../../shell/back-button.component';
import { BaseCrmPage } from '../../shell/base-crm-page';

type AddressRecord = Record<string, string | undefined>;

/**
 * The controls are keyed by field name, so of two fields with one name the last would win.
 * `nonNullable` keeps each value a string.
 */
function formOf(fields: FormFieldRecord[], isRequired: (field: FormFieldRecord) => boolean | undefined) {
  const control = (field: FormFieldRecord) =>
    new FormControl('', { nonNullable: true, validators: isRequired(field) ? Validators.required : null });
  return new FormRecord(Object.fromEntries(fields.map((field) => [field.name, control(field)])));
}

/** A new delivery address. Where the brand looks addresses up, it asks for the postal code first. */
@Component({
  selector: 'app-store-add-address',
  imports: [BackButtonComponent, FormTranslatePipe, TranslatePipe, fieldParts],
  host: { class: 'ui-body bg-surface' },
  templateUrl: './store-add-address.component.html',
})
export class StoreAddAddressComponent extends BaseCrmPage implements OnInit {
  readonly modeSelected = output<string>();

  protected readonly definitions = this.context.form?.addressFields;
  /**
   * A field without a name is left out, because it would have no key in the form.
   */
  protected readonly addressFields = this.definitions?.filter(({ name }) => name) ?? [];
  protected readonly autofillFields = this.addressFields.filter(({ autofill }) => autofill);
  protected readonly autofillForm = formOf(this.autofillFields, () => true);
  protected readonly addressForm = formOf(this.addressFields, ({ required }) => required);
  /**
   * Stays as it is for the component's life, while `isLookup` turns false after the lookup.
   * Together they tell a postal code that was looked up from one that is typed freely.
   */
  protected readonly multiStages = this.autofillFields.length > 0;
  protected readonly isLookup = signal(this.multiStages);

  private readonly destroyRef = inject(DestroyRef);
  private readonly directoryService = inject(DirectoryService);
  private readonly request = new BlockingRequest();
  private readonly savedAddresses = inject(SavedAddresses);

  override ngOnInit(): void {
    super.ngOnInit();
    if (!this.definitions)
      this.showAlert('', 'server return date not exsit form including addressFields to create the form');
  }

  /** The postal code that was looked up can't be changed: the other fields follow from it. */
  protected isReadOnly({ name, editable }: FormFieldRecord): boolean {
    // Other fields are locked only by an explicit false: one that leaves `editable` out can be
    // changed.
    return name === 'postal' ? this.multiStages && !this.isLookup() : editable === false;
  }

  protected postalInputLimit({ name }: FormFieldRecord, control: FormControl<string>): void {
    // Turns '12a-3' into '123'. The test comes first so that a value of digits alone is not set
    // again.
    if (name === 'postal' && /\D/.test(control.value)) control.setValue(control.value.replace(/\D/g, ''));
  }

  /**
   * An invalid form sends nothing and puts the cursor into its first invalid input.
   */
  protected submit(form: HTMLFormElement): void {
    if ((this.isLookup() ? this.autofillForm : this.addressForm).invalid)
      form.querySelector<HTMLElement>('input.ng-invalid')?.focus();
    else if (this.isLookup()) this.autofillSubmitted();
    else this.submitClicked();
  }

  protected closeAddAddress(): void {
    this.modeSelected.emit(DELIVERY);
  }

  private autofillSubmitted(): void {
    const postal = this.autofillForm.value['postal'] || undefined;
    const country = this.context.country || 'HK';
    this.send(this.directoryService.getTempAddress({ postal }, country), (found) => {
      this.setValidationsFormValue(found);
      this.isLookup.set(false);
    });
  }

  /**
   * Goes through the form's controls and not the answer: unknown names are ignored, and fields
   * that the answer lacks are emptied.
   */
  private setValidationsFormValue(found: object): void {
    const values = found as AddressRecord;
    for (const [name, control] of Object.entries(this.addressForm.controls))
      control.setValue(values[name] || '');
  }

  private submitClicked(): void {
    const { floor, ...fields }: AddressRecord = this.addressForm.getRawValue();
    // The floor is not sent as a field of its own but joins the unit: unit 'B' and floor '3'
    // become 'B,3'.
    if (floor) fields['unit'] = `${fields['unit'] ?? ''},${floor}`;
    fields['name'] ||= fields['street'];
    // `finalize` runs after success, failure and cancelling alike, so the saved addresses count as
    // behind even when the outcome of the request is unknown.
    const saving = this.directoryService
      .saveShippingAddress(fields)
      .pipe(finalize(() => (this.savedAddresses.isBehind = true)));
    // When `find` already gives an address for these fields, that one is the answer and nothing is
    // saved again. `defer` holds the search back until the request is really sent.
    const saved = defer(() => this.savedAddresses.find(fields)).pipe(
      switchMap((same) => (same ? of(same) : saving)),
    );
    this.send(saved, () => {
      this.showToast('dialog.address-dialog.address-added');
      this.closeAddAddress();
    });
  }

  /**
   * An empty answer, or one that comes after the component has gone, is dropped without a word.
   */
  private send<T extends object>(answer: Observable<T | null>, take: (address: T) => void): void {
    this.request.send(
      answer,
      (address) => address && !this.destroyRef.destroyed && take(address),
      (error) => this.showError(error),
    );
  }
}
