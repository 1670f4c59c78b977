import { Component, inject, input } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { DynamicWaitingTimeService } from '../../directory/dynamic-waiting-time.service';
import { StallClosures } from '../../engine/flow/stall-closures';
import { SubStoreNamePipe } from '../../ui/formatters/sub-store-name.pipe';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Stands above the lines of one store of a food court. */
@Component({
  selector: 'app-court-header',
  imports: [SubStoreNamePipe, screenParts],
  host: { class: 'flex flex-wrap items-center justify-between gap-x-3 gap-y-1' },
  template: `
    @if (showName()) {
      <h3 class="flex min-w-0 items-center gap-2 text-base font-semibold">
        @if (showIcon()) {
          <app-icon class="flex-none" name="dinein_ol" size="20" />
        }
        {{ storeId() | subStoreName: context.userLang }}
      </h3>
    }
    @if (showTime() && waitingTimes.mapTime(storeId() ?? ''); as time) {
      <p class="ui-tag">
        {{ 'byod.components.cart-checkout.prepare-time' | translate }}{{ 'day.colon' | translate }}
        <app-icon source="mat" name="timer" size="14" />
        {{ time }}&nbsp;{{ 'directory.cards.store-grid-card.mins' | translate }}
      </p>
    }
    @if (closures.find(storeId()); as closure) {
      <p class="basis-full text-sm font-semibold text-bad">{{ closure }}</p>
    }
  `,
})
export class CourtHeaderComponent {
  readonly storeId = input<number>();
  readonly showName = input(true);
  readonly showIcon = input(true);
  readonly showTime = input(true);

  protected readonly context = inject(AppContext);
  protected readonly closures = new StallClosures();
  protected readonly waitingTimes = inject(DynamicWaitingTimeService);
}
