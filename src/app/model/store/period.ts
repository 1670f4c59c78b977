import { Data } from '../data';
import type { Moment, OpeningHoursRecord } from './opening-hours';

/** A part of the day with its own menu, such as breakfast. */
export class Period extends Data {
  class = 'Period';
  declare id?: number;
  declare code: string;
  declare name?: string;
  /** "HH:mm"; an end earlier than the start is on the next day. */
  declare startTime?: string;
  declare endTime?: string;
  /** The same times as milliseconds since midnight. */
  declare start?: number;
  declare end?: number;
  /** Start and end on a given day, in epoch milliseconds. */
  declare startNum?: number;
  declare endNum?: number;
  declare modes?: string[];
  /** Minutes before the end at which orders stop; 1440 stops them for the whole day. */
  declare prestop?: number;
  declare openings?: OpeningHoursRecord;
  declare savedWeekday?: number;
  /** Price level by the code of the period in which a table was opened. */
  declare periodOverride?: Record<string, number>;

  static isTimeOpen(_period: Period, _time: Moment): boolean {
    throw new Error('not built yet');
  }

  static between(_start: Moment, _end: Moment, _time: Moment): boolean {
    throw new Error('not built yet');
  }
}
