import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, Validators } from '@angular/forms';
import { OrderContext } from '../../../core/context/order-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import { RoutingService } from '../../../core/routing/routing.service';
import type { Spot } from '../../../model/store/store-records';

export const SPOT_URL = '/api/v1/menu/spot.json';

/** A field, and the question to the store which tables its text stands for. Made as a field of a dialog. */
export class TableLookup {
  readonly field = new FormControl('', { nonNullable: true, validators: Validators.required });
  readonly isBusy = signal(false);
  readonly storeId =
    inject(RoutingService).getAuxInput<{ storeId?: number | string }>()?.storeId ??
    inject(OrderContext).storeId;

  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);

  ask(query: object, take: (spots: Spot[]) => void): void {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    this.dataService
      .get<Spot[] | null>(SPOT_URL, { storeId: this.storeId, ...query })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (spots) => {
          this.isBusy.set(false);
          take(spots ?? []);
        },
        error: (error: unknown) => {
          this.isBusy.set(false);
          this.dialogService.showError(error);
        },
      });
  }

  refuse(): void {
    this.field.setErrors({ required: true });
    this.field.markAsTouched();
  }
}
