import { Component } from '@angular/core';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { BaseView } from '../../../ui/bases/base-view';
import { SanitizePipe } from '../../../ui/formatters/sanitize.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** The courier's own page that follows a delivery. It may run, but open nothing and lead the app nowhere. */
@Component({
  selector: 'app-track-driver-dialog',
  imports: [SanitizePipe, screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    @let title = 'byod.dialogs.track-driver.track-driver' | translate;
    <app-sub-bar [back]="false" [title]="title" />
    <iframe
      class="min-h-0 w-full flex-1"
      sandbox="allow-scripts allow-same-origin"
      [title]="title"
      [src]="iFrameSrc | sanitize"
    ></iframe>
  `,
})
export default class TrackDriverDialogComponent extends BaseView {
  private readonly order = this.routingService.getAuxInput()?.['order'] as PlacedOrder | undefined;

  protected readonly iFrameSrc = this.order?.deliveryTracker?.url;
}
