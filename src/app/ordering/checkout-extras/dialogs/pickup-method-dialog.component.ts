import { Component, type ElementRef, effect, inject, viewChild } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { OrderContext } from '../../../core/context/order-context';
import { deepCopy } from '../../../model/deep-copy';
import type { PickupMethodChoice } from '../../../model/order/order-records';
import { BasePage } from '../../../ui/bases/base-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';

type PickupMethodOption = NonNullable<PickupMethodChoice['method']>;

/** The methods; the car; the question whether to give up the way to pay. */
type Stage = 1 | 2 | 3;

interface PickupMethodInput {
  pickupMethod?: PickupMethodChoice;
  /** The chosen way to pay, with the methods that it is limited to. */
  selectedConfig?: { pickupMethod?: string[] } | null;
  stage?: Stage;
}

/** Asks how a takeaway order is collected, and at the kerb in which car. */
@Component({
  selector: 'app-pickup-method-dialog',
  imports: [fieldParts, screenParts],
  host: { class: 'ui-page bg-surface' },
  templateUrl: './pickup-method-dialog.component.html',
})
export default class PickupMethodDialogComponent extends BasePage {
  private readonly input: PickupMethodInput = this.navParams.input ?? {};
  private readonly answer = new AnswerOnce();
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  // The button that led to a stage is gone, and the keyboard's place with it.
  private readonly focusHeading = effect(() => this.heading()?.nativeElement.focus());
  private temporaryMethod: PickupMethodOption | null = null;

  protected readonly pickupMethodOptions: PickupMethodOption[] = (
    inject(OrderContext).store?.location?.pickupMethod ?? []
  ).map((code) => ({ label: `byod.pickup-method.${code}`, code }));
  protected readonly result: PickupMethodChoice = deepCopy(this.input.pickupMethod ?? {});
  protected readonly formGroup = this.createForm();
  protected readonly fields = [
    { name: 'vehicle', label: 'byod.pages.checkout-page.vehicle-model' },
    { name: 'plate', label: 'byod.pages.checkout-page.license-plate' },
    { name: 'vehicleColor', label: 'byod.pages.checkout-page.vehicle-color' },
    { name: 'note', label: 'byod.pages.checkout-page.remarks' },
  ];
  protected stage: Stage = this.input.stage || 1;

  pickupMethodClicked(option: PickupMethodOption): void {
    if (this.checkPickupMethodAvailable(option.code)) return this.choose(option);
    this.temporaryMethod = option;
    this.stage = 3;
  }

  checkPickupMethodAvailable(code: string): boolean {
    const allowed = this.input.selectedConfig?.pickupMethod ?? [];
    return !allowed.length || allowed.includes(code);
  }

  comfirmChangePayment(): void {
    if (this.temporaryMethod) this.choose(this.temporaryMethod);
    this.temporaryMethod = null;
  }

  cancelChangePayment(): void {
    this.temporaryMethod = null;
    this.stage = 1;
  }

  confirmClicked(): void {
    if (this.formGroup.valid) this.give(this.formGroup.getRawValue());
  }

  private createForm() {
    const { vehicle, plate, vehicleColor, note } = this.result.info ?? {};
    const required = (value = '') =>
      new FormControl(value, { nonNullable: true, validators: Validators.required });
    return new FormGroup({
      vehicle: required(vehicle),
      plate: required(plate),
      vehicleColor: required(vehicleColor),
      note: new FormControl(note ?? '', { nonNullable: true }),
    });
  }

  private choose(method: PickupMethodOption): void {
    if (this.answer.isGiven) return;
    this.result.method = method;
    if (method.code === 'curbside') this.stage = 2;
    else this.give(null);
  }

  private give(info: PickupMethodChoice['info']): void {
    this.answer.give({ action: 'ok', result: { ...this.result, info } });
  }
}
