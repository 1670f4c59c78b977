import { Component, Injectable, type OnInit, inject, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { DateAdapter } from '@angular/material/core';
import { type MatDatepicker, MatDatepickerModule } from '@angular/material/datepicker';
import { MatInputModule } from '@angular/material/input';
import dayjs from 'dayjs';
import { AppDateAdapter, provideDateAdapter } from '../../../ui/formatters/date-adapter';
import { nextFieldId } from './text-field.component';

@Injectable()
class PastDateAdapter extends AppDateAdapter {
  skipDay = false;

  override format(date: Date, displayFormat: object | string): string {
    return super.format(date, this.skipDay && typeof displayFormat === 'string' ? 'MM/YYYY' : displayFormat);
  }
}

/** A date up to today, such as a birthday: picked by year, month and day, never typed. */
@Component({
  selector: 'app-date-field',
  imports: [MatDatepickerModule, MatInputModule, ReactiveFormsModule],
  providers: [provideDateAdapter('DD/MM/YYYY', PastDateAdapter)],
  host: { class: 'block' },
  template: `
    <label class="ui-label" [for]="id">{{ label() }}</label>
    <mat-form-field appearance="outline" [class.mb-2]="hint()">
      <input
        matInput
        readonly
        [id]="id"
        [formControl]="control()"
        [matDatepicker]="picker"
        [max]="today"
        (click)="picker.open()"
      />
      <mat-datepicker-toggle matIconSuffix [for]="picker" [aria-label]="label()" />
      <mat-datepicker
        #picker
        touchUi
        [startView]="startView()"
        (yearSelected)="chosenYearHandler($event)"
        (monthSelected)="chosenMonthHandler($event, picker)"
      />
      @if (hint()) {
        <mat-hint>{{ hint() }}</mat-hint>
      }
      <mat-error>{{ error() }}</mat-error>
    </mat-form-field>
  `,
})
export class DateFieldComponent implements OnInit {
  readonly control = input.required<FormControl<Date | null>>();
  readonly label = input.required<string>();
  readonly hint = input('');
  readonly error = input('');
  /** Year and month are enough. */
  readonly skipDay = input(false);
  /** "month" for a day that is not long ago. */
  readonly startView = input<'multi-year' | 'month'>('multi-year');

  protected readonly id = nextFieldId();
  protected readonly today = new Date();

  private readonly adapter = inject(DateAdapter) as PastDateAdapter;

  ngOnInit(): void {
    this.adapter.skipDay = this.skipDay();
  }

  protected chosenYearHandler(chosen: Date): void {
    this.take(this.current().year(chosen.getFullYear()));
  }

  protected chosenMonthHandler(chosen: Date, picker: MatDatepicker<Date>): void {
    this.take(this.current().year(chosen.getFullYear()).month(chosen.getMonth()));
    if (this.skipDay()) picker.close();
  }

  private current(): dayjs.Dayjs {
    return dayjs(this.control().value ?? this.today);
  }

  private take(date: dayjs.Dayjs): void {
    this.control().setValue(date.isAfter(this.today) ? this.today : date.toDate());
    this.control().markAsTouched();
  }
}
