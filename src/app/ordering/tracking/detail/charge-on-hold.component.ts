import { Component, ViewEncapsulation, inject, output } from '@angular/core';
import { MAT_SNACK_BAR_DATA } from '@angular/material/snack-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseView } from '../../../ui/bases/base-view';
import { PriceDisplayPipe } from '../../../ui/formatters/price-display.pipe';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';

/** Says that the amount is only held so far. */
@Component({
  selector: 'app-charge-on-hold',
  imports: [IconComponent, PriceDisplayPipe, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'flex items-start gap-1 [--focus-ring:#fff]' },
  template: `
    <div class="min-w-0 flex-1">
      <p class="font-semibold">
        {{ amount | priceDisplay: true : context }} {{ 'byod.components.charge-on-hold.title' | translate }}
      </p>
      <p class="text-xs">{{ 'byod.components.charge-on-hold.description' | translate }}</p>
    </div>
    <button
      type="button"
      class="icon-button -mt-3 -mr-2 flex-none"
      [attr.aria-label]="'ux.action.close' | translate"
      (click)="closeClicked.emit()"
    >
      <app-icon source="mat" name="close" size="20" />
    </button>
  `,
  // It stays until it is closed, also on the next pages, so it keeps clear of the bars at the top and the bottom.
  styles: `
    .cdk-overlay-pane:has(> .toast-container) {
      margin-block: calc(56px + env(safe-area-inset-top)) calc(72px + env(safe-area-inset-bottom)) !important;
    }
    .toast-container .mdc-snackbar__label {
      max-width: 420px;
    }
  `,
})
export class ChargeOnHoldComponent extends BaseView {
  readonly closeClicked = output();

  protected readonly amount = inject<number>(MAT_SNACK_BAR_DATA);
}
