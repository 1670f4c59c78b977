import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { OpeningHoursRecord } from '../../../model/store/opening-hours';
import type { Period } from '../../../model/store/period';
import type { Store } from '../../../model/store/store';
import { BaseView } from '../../../ui/bases/base-view';

/** When a guest can order: the week's hours, today's menu periods or the periods of an order mode. */
@Component({
  selector: 'app-opening-hours-card',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class OpeningHoursCardComponent extends BaseView {
  @Input() openings?: OpeningHoursRecord | null;
  /** "periodUnavailable", "timeSlotUnavailable" and "modeUnavailable" ask for periods. */
  @Input() errorType?: string | null;
  @Input() store?: Store | null;
  /** The period whose orders have stopped. */
  @Input() period?: Period | null;
  @Input() servicePeriod?: Period[] | null;
  /** Without effect, like `checkMode`. */
  @Input() mode?: string | null;
  @Input() checkMode?: string | null;
}
