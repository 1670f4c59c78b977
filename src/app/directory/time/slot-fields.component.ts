import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import { MatDatepicker, MatDatepickerInput } from '@angular/material/datepicker';
import { provideDateAdapter } from '../../ui/formatters/date-adapter';
import { fieldParts } from '../../ui/widgets/controls/field-parts';
import { screenParts } from '../../ui/widgets/screen-parts';
import { DAY_WITH_DISTANCE, DirectoryDateAdapter } from './directory-date-adapter';
import { type SlotPicker, isFull } from './slot-picker';
import type { TimeSlot } from './slot-times';

/** The day and the time of an order. */
@Component({
  selector: 'app-slot-fields',
  imports: [MatDatepicker, MatDatepickerInput, fieldParts, screenParts],
  providers: [provideDateAdapter(DAY_WITH_DISTANCE, DirectoryDateAdapter)],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  templateUrl: './slot-fields.component.html',
})
export class SlotFieldsComponent {
  readonly picker = input.required<SlotPicker>();
  readonly dateLabel = input.required<string>();
  readonly timeLabel = input.required<string>();
  readonly timePlaceholder = input('');
  readonly slotText = input.required<(slot: TimeSlot) => string>();
  /** Marks both labels with a star. */
  readonly required = input(false, { transform: booleanAttribute });
  /** The first slot stands in place of the list. */
  readonly fixedTime = input(false, { transform: booleanAttribute });
  /** There is no store to ask. */
  readonly disabled = input(false, { transform: booleanAttribute });

  readonly dateChange = output<Date>();
  readonly retry = output();

  protected readonly isFull = isFull;

  protected isSameSlot(one: TimeSlot | null, other: TimeSlot | null): boolean {
    return one?.id === other?.id;
  }
}
