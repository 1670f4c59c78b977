import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, type OnInit, inject, output } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Owners } from '../../../core/events/owners';
import { OrderContext } from '../../../core/context/order-context';
import type { ReceiptOptionField } from '../../../model/forms/form-fields';
import { OrderManager } from '../../../engine/order/order-manager';
import { ReceiptOption } from '../../../model/member/member-records';
import { BasePage } from '../../../ui/bases/base-page';
import { FormTranslatePipe } from '../../../ui/formatters/form-translate.pipe';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { regexValidator } from './receipt-patterns';

type Input = ReceiptOptionField['input'];

const DONATE = 'donate';

/** How the electronic receipt of an order in Taiwan is issued. The choice is written into the order. */
@Component({
  selector: 'app-tw-special-receipt',
  imports: [FormTranslatePipe, LocaleStringPipe, NgTemplateOutlet, TranslatePipe, fieldParts],
  host: { class: 'block empty:hidden' },
  templateUrl: './tw-special-receipt.component.html',
})
export class TwSpecialReceiptComponent extends BasePage implements OnInit {
  /** True while the choice is incomplete. */
  readonly lockButton = output<boolean>();

  protected receiptOptionFields: ReceiptOptionField[] | null = null;
  protected selectedReceiptType: string | null = null;
  protected selectedReceiptSubType: string | null = null;

  private readonly orderManager = inject(OrderManager);
  private readonly orderContext = inject(OrderContext);
  private readonly destroyRef = inject(DestroyRef);
  private readonly receiptFormGroup = new FormRecord<FormControl<string | null>>({});
  private readonly receiptOption = new ReceiptOption();

  constructor() {
    super();
    inject(Owners).onEnd('person', () => this.beginAnew());
  }

  override ngOnInit(): void {
    this.write({});
    const form = this.orderContext.session?.form as
      { receiptOptionFields?: ReceiptOptionField[] } | undefined;
    this.receiptOptionFields =
      this.getSetting('form.receiptOptionFields') ?? form?.receiptOptionFields ?? null;
    if (!this.receiptOptionFields) return;
    this.generateFormGroup();
    this.receiptFormGroup.statusChanges.subscribe((status) => this.lockButton.emit(status === 'INVALID'));
    // Not now: the page is being drawn with its button as it is.
    if (this.receiptFormGroup.invalid)
      void Promise.resolve().then(() => this.destroyRef.destroyed || this.lockButton.emit(true));
  }

  generateFormGroup(): void {
    const said = this.orderManager.order?.wishes?.receiptOption;
    const isChosen = ({ name, checked }: { name: string; checked?: boolean }, choice?: string | null) =>
      said ? name === choice : checked;
    for (const field of this.receiptOptionFields?.filter((each) => isChosen(each, said?.type)) ?? []) {
      this.selectedReceiptType = field.name;
      this.write({ type: field.name, ...this.soleDonation(field.name) });
      const entries =
        field.input === 'field'
          ? (field.options ?? []).filter((each) => isChosen(each, said?.subType))
          : [field];
      for (const { name, input, regex } of entries) {
        if (field.input === 'field') this.write({ subType: (this.selectedReceiptSubType = name) });
        if (input === 'select') this.receiptFormGroup.addControl(name, new FormControl(''));
        else if (input !== 'none') this.addCheckedControl(name, regex);
        this.getCurrentField(name)?.setValue(said?.value ?? '');
      }
    }
    if (said) this.write(said);
    this.receiptFormGroup.addControl('receiptOption', new FormControl(''));
  }

  clickedOption(type: string, input: Input, subType: string | null, regex?: string): void {
    const key = subType ?? type;
    this.updateValidator(key, input, regex);
    this.selectedReceiptType = type;
    this.selectedReceiptSubType = subType;
    const hasEntry = input !== 'none' && input !== 'field';
    if (hasEntry) this.receiptFormGroup.addControl(key, new FormControl(''));
    const value = hasEntry ? this.getCurrentField(key)?.value : null;
    this.write({ type, subType, value, ...this.soleDonation(type) });
    this.keep();
    this.getCurrentField('receiptOption')?.setValue(type);
  }

  updateValidator(key: string, input: Input, regex?: string): void {
    this.receiptFormGroup.removeControl(this.selectedReceiptSubType ?? this.selectedReceiptType ?? '');
    const isText = input !== 'none' && input !== 'field' && input !== 'select';
    if (isText && key !== DONATE) this.addCheckedControl(key, regex);
  }

  onChangeText(name: string): void {
    // An entry that goes away while it has the focus still reports its change.
    const control = this.getCurrentField(name);
    if (!control) return;
    this.write({ value: control.value });
    this.keep();
  }

  getCurrentField(name: string): FormControl<string | null> | undefined {
    return this.receiptFormGroup.controls[name];
  }

  protected formatError(name: string): string {
    const key = `byod.components.tw-special-receipt.invalid-format-${name}`;
    const text = this.t.instant(key) as string;
    return text === key ? this.t.instant('byod.components.tw-special-receipt.invalid-format') : text;
  }

  /** The next one gets a receipt of their own. */
  private beginAnew(): void {
    for (const name of Object.keys(this.receiptFormGroup.controls)) this.receiptFormGroup.removeControl(name);
    this.selectedReceiptType = this.selectedReceiptSubType = null;
    this.write({ type: undefined, subType: undefined, value: undefined });
    this.generateFormGroup();
  }

  private addCheckedControl(name: string, regex?: string): void {
    const control = new FormControl('', [Validators.required, (entry) => regexValidator(name, regex, entry)]);
    this.receiptFormGroup.addControl(name, control);
  }

  /** One organisation leaves nothing to choose. */
  private soleDonation(type: string): { value?: string } {
    const options = this.receiptOptionFields?.find(({ name }) => name === DONATE)?.options;
    return type === DONATE && options?.length === 1 ? { value: options[0].value } : {};
  }

  private keep(): void {
    const { type, subType, value } = this.receiptOption;
    this.orderManager.keepWishes({ receiptOption: { type, subType, value } });
  }

  private write(fields: Pick<ReceiptOption, 'type' | 'subType' | 'value'>): void {
    const { order } = this.orderManager;
    Object.assign(this.receiptOption, fields);
    if (order) order.receiptOption = this.receiptOption;
  }
}
