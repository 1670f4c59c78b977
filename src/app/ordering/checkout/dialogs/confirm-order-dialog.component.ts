import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { AppContext } from '../../../core/context/app-context';
import { dialogParts } from '../../../core/dialog/dialog-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { timeLabelOf } from '../state/time-label';

export interface OrderSummary {
  mode?: string | null;
  /** As the guest reads it. */
  pickupTime?: string | null;
  /** The court, for an order of a food court. */
  store?: { name?: string; location?: unknown } | null;
  court?: object | null;
  /** None when there is nothing to pay. */
  paymentMethod?: string;
  granTotal?: number;
  deliveryAddress?: { name?: string; full?: string } | null;
}

/** A last look at where, when and how much. It closes with `true` when the guest agrees. */
@Component({
  selector: 'app-confirm-order-dialog',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [dialogParts, screenParts],

  template: `
    <h2 mat-dialog-title class="flex! items-baseline pr-14!">
      {{ 'byod.dialogs.confirm-order-dialog.confirm-order' | translate }}
    </h2>
    <button
      type="button"
      class="icon-button absolute top-4 right-3"
      mat-dialog-close=""
      [aria-label]="'buttons.close' | translate"
    >
      <app-icon source="mat" name="close" [size]="24" />
    </button>
    <mat-dialog-content class="w-96 max-w-full" tabindex="0">
      <dl
        class="text-sm [&_dd]:text-primary-ink [&_dt]:font-semibold [&_dt]:text-ink [&_dt:not(:first-child)]:mt-3"
      >
        @if (data.mode === 'delivery') {
          <dt>{{ 'byod.dialogs.confirm-order-dialog.delivery-address' | translate }}</dt>
          <dd>
            {{ data.deliveryAddress?.name }}
            <span class="ui-note">{{ data.deliveryAddress?.full }}</span>
          </dd>
        } @else {
          <dt>{{ 'byod.dialogs.confirm-order-dialog.store-location' | translate }}</dt>
          <dd>
            {{ data.court ?? data.store | i18n: context.userLang }}
            <span class="ui-note">{{ data.store?.location | i18n: context.userLang : 'full' }}</span>
          </dd>
        }
        <dt>{{ 'byod.dialogs.confirm-order-dialog.dining-mode' | translate }}</dt>
        <dd>{{ 'byod.modes.' + data.mode | translate }}</dd>
        <dt>{{ timeLabel | translate }}</dt>
        <dd>{{ data.pickupTime }}</dd>
        @if (data.paymentMethod) {
          <dt>{{ 'byod.dialogs.confirm-order-dialog.payment-method' | translate }}</dt>
          <dd>{{ 'payments.' + data.paymentMethod | translate }}</dd>
        }
        <dt class="border-t border-line pt-3">
          {{ 'byod.dialogs.confirm-order-dialog.grand-total' | translate }}
        </dt>
        <dd class="text-xl font-semibold">{{ data.granTotal | priceDisplay: true : context }}</dd>
      </dl>
    </mat-dialog-content>
    <div class="px-6 pb-6">
      <button type="button" class="ui-btn ui-btn-primary w-full" data-pays [mat-dialog-close]="true">
        {{ 'byod.dialogs.confirm-order-dialog.ok' | translate }}
      </button>
    </div>
  `,
})
export class ConfirmOrderDialogComponent {
  protected readonly context = inject(AppContext);
  protected readonly data = inject<OrderSummary>(MAT_DIALOG_DATA);
  protected readonly timeLabel = timeLabelOf(this.data.mode);
}
