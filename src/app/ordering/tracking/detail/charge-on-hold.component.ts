import { Component, inject, input, output } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Says that the amount is only held so far. */
@Component({
  selector: 'app-charge-on-hold',
  imports: [screenParts],
  host: { class: 'ui-card flex items-start gap-1', role: 'status' },
  template: `
    <div class="min-w-0 flex-1">
      <p class="font-semibold">
        {{ amount() | priceDisplay: true : context }} {{ 'byod.components.charge-on-hold.title' | translate }}
      </p>
      <p class="ui-note">{{ 'byod.components.charge-on-hold.description' | translate }}</p>
    </div>
    <button
      appIconButton="close"
      class="-mt-3 -mr-2 flex-none"
      size="20"
      label="ux.action.close"
      (click)="closeClicked.emit()"
    ></button>
  `,
})
export class ChargeOnHoldComponent {
  readonly amount = input.required<number>();
  readonly closeClicked = output();

  protected readonly context = inject(AppContext);
}
