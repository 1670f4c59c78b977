import { Component, Input } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Period } from '../../../model/store/period';

/** Instructions of the page; each new record counts once. */
export interface NoServiceParam {
  /** Opens the selector of mode and store at once. */
  promptTimeSelection?: boolean;
  /** A text key, or the text of a failure. */
  additionalMessage?: string | null;
}

/** Says why nothing can be ordered here now, and offers the way on. */
@Component({ selector: 'app-no-service', template: '' })
export class NoServiceComponent extends BaseOrderComponent {
  @Input() errorType?: string | null = 'closed';
  /** The period whose orders have stopped. */
  @Input() stoppedPeriod?: Period | null;
  /** The periods that serve the mode. */
  @Input() servicePeriod?: Period[] | null;
  @Input() mode?: string | null;
  @Input() param?: NoServiceParam | null;
}
