import { ChangeDetectionStrategy, Component } from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';
import { TakeawayComponent } from '../stores/takeaway.component';

/** The stores at which a guest can take a queue ticket. */
@Component({
  selector: 'app-queue-page',
  imports: [TakeawayComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-page' },
  template: `
    <app-sub-bar [title]="'directory.pages.queue-page.title' | translate" />
    <app-takeaway mode="queue" class="min-h-0 flex-1" />
  `,
})
export default class QueuePageComponent {}
