import { Data } from '../data';

/** Hours of a weekday or of a range of dates. */
export interface SlotRecord {
  /** 0 (Sunday) to 6 (Saturday); 101 and 102 give the hours of the two public-holiday lists. */
  weekday?: number;
  /** "HH:mm"; an end earlier than the start is on the next day. */
  startTime?: string;
  endTime?: string;
  /** "YYYY-MM-DD", both inclusive. */
  startDate?: string;
  endDate?: string;
  /** Absent or "open"; anything else marks a closed slot. */
  type?: string;
  /** Minutes before the start during which a period takes no orders. */
  prestopFromStart?: number;
}

export interface OpeningHoursRecord {
  always?: boolean;
  weekdays?: SlotRecord[];
  holidays?: SlotRecord[];
  overwrites?: SlotRecord[];
  /** Dates of the two public-holiday lists, on a brand's hours only. */
  ph1?: SlotRecord[];
  ph2?: SlotRecord[];
  _desc?: string[];
}

export type Moment = Date | number;

export class OpeningHours extends Data implements OpeningHoursRecord {
  class = 'OpeningHours';
  declare always?: boolean;
  declare weekdays?: SlotRecord[];
  declare holidays?: SlotRecord[];
  declare overwrites?: SlotRecord[];
  declare ph1?: SlotRecord[];
  declare ph2?: SlotRecord[];
  declare _desc?: string[];

  static isTimeOpen(
    _brandOpenings: OpeningHoursRecord | null | undefined,
    _openings: OpeningHoursRecord | null | undefined,
    _time: Moment,
  ): boolean {
    throw new Error('not built yet');
  }

  static isDateOpen(_openings: OpeningHoursRecord | null | undefined, _date: Moment): boolean {
    throw new Error('not built yet');
  }

  static getDescription(_openings: OpeningHoursRecord): string[] {
    throw new Error('not built yet');
  }
}

/** Tests on slots; the slots themselves are plain records. */
export class Slot {
  static isWithinDayRange(_slot: SlotRecord, _time: Moment): boolean {
    throw new Error('not built yet');
  }

  static between(_start: Moment, _end: Moment, _time: Moment, _endExclusive = true): boolean {
    throw new Error('not built yet');
  }

  static isTimeOpen(_slot: SlotRecord, _time: Moment, _checkWeekday: boolean): boolean {
    throw new Error('not built yet');
  }

  static isOpenType(slot: SlotRecord): boolean {
    return !slot.type || slot.type === 'open';
  }

  static getTimeFromSlot(
    _time: Moment,
    _slot: SlotRecord | undefined,
    _dayOffset: number,
  ): { start: Date; end: Date } | undefined {
    throw new Error('not built yet');
  }

  static isTimeOpenOnWeekdays(_weekdays: SlotRecord[], _time: Moment): boolean {
    throw new Error('not built yet');
  }

  static isWeekdayOpen(_slot: SlotRecord, _date: Moment): boolean {
    throw new Error('not built yet');
  }

  static isDateOpen(slot: SlotRecord, _date?: Moment): boolean {
    return !!slot.startTime && !!slot.endTime && Slot.isOpenType(slot);
  }
}
