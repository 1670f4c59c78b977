/*
 * Builds a reactive form from a list of field records and draws a labelled input for each. The
 * component finds each control by the field's name, so `form` must be made from the same `fields`
 * that are passed beside it. A parent calls check before it submits.
 */
import { Component, ElementRef, inject, input } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { AppContext } from '../../core/context/app-context';
import type { FormFieldRecord } from '../../model/forms/form-fields';
import { FormTranslatePipe } from '../../ui/formatters/form-translate.pipe';
import { fieldParts } from '../../ui/widgets/controls/field-parts';

export type AddressForm = FormRecord<FormControl<string>>;

/** A control for each field, starting with what the address has under its name. */
export function addressForm(fields: readonly FormFieldRecord[], address: object = {}): AddressForm {
  // The names become the keys of the form; of two fields with the same name, the last control
  // would stay.
  const controls = fields.map(({ name, required }) => {
    // A missing or null value becomes an empty text, and a number becomes its digits, as the
    // controls hold strings.
    const value = String((address as Record<string, unknown>)[name] ?? '');
    // Validators.required accepts a text of blanks, so the pattern also asks for one character
    // that is not whitespace: "  " fails, " 3" passes.
    const validators = required ? [Validators.required, Validators.pattern(/\S/)] : [];
    return [name, new FormControl(value, { nonNullable: true, validators })] as const;
  });
  return new FormRecord(Object.fromEntries(controls));
}

/** The inputs of an address, as the brand has set them up. A field that is not `editable` is read-only. */
@Component({
  selector: 'app-address-fields',
  imports: [FormTranslatePipe, TranslatePipe, fieldParts],
  host: { class: 'block' },
  template: `
    @for (field of fields(); track field.name) {
      <label class="ui-label" [for]="'address-' + field.name">
        {{ field | formTranslate: context.userLang : 'title' : 'addressFields'
        }}{{ field.required ? ' *' : '' }}
      </label>
      <mat-form-field appearance="outline">
        <input
          matInput
          [id]="'address-' + field.name"
          [type]="typeOf(field)"
          [attr.autocomplete]="autocomplete[field.name] ?? 'off'"
          [attr.enterkeyhint]="$last ? 'go' : 'next'"
          [placeholder]="field | formTranslate: context.userLang : 'example' : 'addressFields'"
          [readonly]="field.editable === false"
          [formControl]="form().controls[field.name]"
        />
        <mat-error>{{ 'directory.pages.delivery-add-address-page.required' | translate }}</mat-error>
      </mat-form-field>
    }
  `,
})
export class AddressFieldsComponent {
  readonly fields = input.required<readonly FormFieldRecord[]>();
  readonly form = input.required<AddressForm>();

  protected readonly context = inject(AppContext);
  /**
   * Keyed by field name; a name that is not listed gets "off" in the template.
   */
  protected readonly autocomplete: Partial<Record<string, string>> = {
    line: 'street-address',
    street: 'address-line1',
    floor: 'address-line2',
    city: 'address-level2',
    postal: 'postal-code',
  };
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** False when something is missing; the guest is then shown what. */
  check(): boolean {
    // Material by default holds an error back until its control is touched or the form submitted,
    // so fields that the guest has skipped are marked as well.
    this.form().markAllAsTouched();
    // Takes the first invalid input in the order of the page; when there is none, the focus stays
    // where it is.
    this.host.querySelector<HTMLElement>('input.ng-invalid')?.focus();
    return this.form().valid;
  }

  protected typeOf({ input, options }: FormFieldRecord): string {
    // A field with options, or with a kind outside these three, is plain text: "tel" without
    // options gives "tel", "date" gives "text".
    return !options && input && ['tel', 'number', 'email'].includes(input) ? input : 'text';
  }
}
