import { Component, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import type { BasePaymentComponent } from '../base/base-payment.component';

/** Whether a new card is kept for the next time. */
@Component({
  selector: 'app-save-card',
  imports: [MatCheckbox, TranslatePipe],
  host: { class: 'contents' },
  template: `
    @let card = payment();
    @if (card.isShowSavedCardCheckbox()) {
      <mat-checkbox
        class="-mt-2 mb-2 -ml-2.5 block"
        [checked]="card.isSavedCard"
        (change)="card.isSavedCard = $event.checked"
      >
        {{ 'pay.components.is-save-card' | translate }}
      </mat-checkbox>
    }
  `,
})
export class SaveCardComponent {
  readonly payment = input.required<BasePaymentComponent>();
}
