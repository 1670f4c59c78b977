import { Component, DestroyRef, inject, signal } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { OrderLimits } from '../../../engine/store-entry/order-limits';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { SPOT_URL } from './table-lookup';

/** Asks how many people sit at the table. */
@Component({
  selector: 'app-input-seats-dialog',
  imports: [fieldParts, screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    @let title = 'byod.dialogs.input-seat-dialog.title' | translate;
    <app-sub-bar [back]="false" [close]="false" [title]="title" />
    <div class="ui-body px-4">
      <form class="mx-auto max-w-100 pb-6" (submit)="$event.preventDefault(); updateSeat()">
        <h2 class="pt-2 pb-6 text-center text-ink-soft">
          {{ 'byod.dialogs.input-seat-dialog.subtitle' | translate }}
        </h2>
        <mat-form-field appearance="outline">
          <input
            matInput
            type="number"
            inputmode="numeric"
            enterkeyhint="go"
            [min]="1"
            [max]="maxValue"
            [attr.aria-label]="title"
            [placeholder]="'byod.dialogs.input-seat-dialog.input-seat-placeholder' | translate: { maxValue }"
            [formControl]="seatNo"
          />
          <mat-error>
            <app-icon class="align-text-bottom" source="mat" name="warning" size="14" />
            {{ 'byod.dialogs.input-seat-dialog.error-input-seat' | translate }}
          </mat-error>
        </mat-form-field>
        <button type="submit" class="ui-btn ui-btn-primary mt-3 w-full" [attr.aria-busy]="isBusy()">
          {{ 'byod.dialogs.input-seat-dialog.confirm' | translate }}
        </button>
      </form>
    </div>
  `,
})
export default class InputSeatsDialogComponent extends BaseOrderPage {
  protected readonly maxValue = this.getSetting('inputSeatsMaxValue', 20);
  protected readonly seatNo = new FormControl<number | null>(null, Validators.required);
  protected readonly isBusy = signal(false);

  private readonly table: { spot?: string | null; storeId?: number | string | null } =
    this.navParams.input ?? this.orderContext;
  private readonly destroyRef = inject(DestroyRef);
  private readonly limits = inject(OrderLimits);
  private isDone = false;

  updateSeat(): void {
    if (this.isBusy() || this.isDone) return;
    const seats = Number(this.seatNo.value);
    if (!this.isValidSeats(seats)) return this.refuse();
    this.setSeats(seats);
    if (!this.limits.isPaylater()) return this.finish();

    this.isBusy.set(true);
    this.editHeadCount(seats).subscribe({
      next: () => this.finish(),
      error: (error: unknown) => {
        this.isBusy.set(false);
        this.setSeats(0);
        this.dialogService.showError(error);
        this.refuse();
      },
    });
  }

  isValidSeats(seats: number): boolean {
    return Number.isInteger(seats) && seats > 0 && seats <= this.maxValue;
  }

  private editHeadCount(seats: number) {
    const { spot, storeId } = this.table;
    const name = /^\d+$/.test(spot ?? '') ? Number(spot) : spot;
    return this.dataService.putWithParams(SPOT_URL, { action: 'edit', name, seats, storeId });
  }

  private setSeats(seats: number): void {
    this.orderContext.seats = seats;
    this.orderManager.setSeats(seats);
  }

  private refuse(): void {
    this.seatNo.setErrors({ wrongFormat: true });
    this.seatNo.markAsTouched();
  }

  private finish(): void {
    this.isDone = true;
    this.isBusy.set(false);
    // A guest who has gone back meanwhile may be in another dialog.
    if (!this.destroyRef.destroyed) this.routingService.navigateCloseModal();
    this.dialogService.showToast('byod.dialogs.input-seat-dialog.seats-number-updated');
  }
}
