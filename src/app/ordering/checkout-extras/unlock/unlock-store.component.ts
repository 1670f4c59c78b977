import { Component, input } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Store } from '../../../model/store/store';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** In a food court: the stall that the items below come from. */
@Component({
  selector: 'app-unlock-store',
  imports: [screenParts],
  host: { class: 'contents' },
  template: `
    @if (orderManager.multi) {
      <p class="flex items-center gap-2 px-2 pt-2 font-semibold">
        <app-icon class="text-ink-soft" source="mat" name="store" size="20" />
        {{ store() | i18n: context.userLang }}
      </p>
    }
  `,
})
export class UnlockStoreComponent extends BaseOrderComponent {
  readonly store = input.required<Store>();
}
