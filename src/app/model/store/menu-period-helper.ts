import { deepCopy } from '../deep-copy';
import { Moment, addDays, clockOn, clockText, lastMoment, toTodayTime } from '../time-texts';
import { Slot, type SlotRecord, publicHolidays, slotOn } from './opening-hours';
import type { Period } from './period';
import type { Store } from './store';

const ALL_DAY: SlotRecord = { startTime: '00:00', endTime: '23:59' };

/** Turns the periods of a menu into the windows of one day, within the opening hours of the store. */
export class MenuPeriodHelper {
  /** The windows that contain a time. */
  static getRelatedMenuPeriod(time: Moment, store: Store): Period[] {
    const moment = new Date(time).getTime();
    // The evening before may still go on.
    return [0, -1]
      .flatMap((day) => MenuPeriodHelper.getValidPeriod(addDays(time, day), store))
      .filter(({ startNum, endNum }) => startNum! <= moment && moment <= lastMoment(endNum!));
  }

  static getValidPeriod(time: Moment | null | undefined, store: Store): Period[] {
    const day = new Date(time ?? Date.now());
    const windows = deepCopy(store.menu?.periods ?? store.periods ?? [])
      .map((period) => MenuPeriodHelper.syncPeriodWithOpeningStore(period, day, store))
      .filter((period) => period !== undefined)
      .filter(({ start, end }) => isAbsent(start) || isAbsent(end) || (!!start && !!end && start !== end));
    const overnight = windows.filter((period) => (period.start ?? NaN) > (period.end ?? NaN));
    const tails = overnight.map((period) => {
      const tail = deepCopy(period);
      tail.startTime = '23:59';
      tail.endTime = period.originalEndTime;
      tail.cloneFromId = period.id;
      tail.startNum = clockOn(day, '23:59');
      tail.endNum = clockOn(day, period.originalEndTime, 1);
      period.prestop = 0;
      return tail;
    });
    return [...tails, ...windows];
  }

  /** Narrows a period to the hours of the store; nothing when it has no window that day. */
  static syncPeriodWithOpeningStore(period: Period, day: Date, store: Store): Period | undefined {
    MenuPeriodHelper.coverPeriod(period, day, store);
    if (!period.startTime || !period.endTime) {
      return undefined;
    }
    let [start, end] = windowOn(day, period);
    const hours = MenuPeriodHelper.getStoreOpeningsByDay(store, day);
    if (!Slot.isOpenType(hours)) {
      return undefined;
    }
    if (hours.startTime && hours.endTime) {
      const [storeStart, storeEnd] = windowOn(day, hours);
      start = Math.max(start, storeStart);
      end = Math.min(end, storeEnd);
    }
    if (!(end > start)) {
      return undefined;
    }
    period.originalEndTime = period.endTime;
    period.startTime = clockText(start);
    period.endTime = clockText(end);
    period.startNum = start;
    period.endNum = end;
    return period;
  }

  /** Applies the period's own hours of a day. */
  static coverPeriod(period: Period, day: Moment, store: Store): Period {
    const slot = slotOn(publicHolidays(store), period.openings, day);
    if (!slot) {
      return period;
    }
    if (!Slot.isOpenType(slot)) {
      period.startTime = undefined;
      period.endTime = undefined;
      return period;
    }
    period.startTime = slot.startTime || period.startTime;
    period.endTime = slot.endTime || period.endTime;
    period.start = toTodayTime(period.startTime);
    period.end = toTodayTime(period.endTime);
    return period;
  }

  static getStoreOpeningsByDay(store: Store, day: Moment): SlotRecord {
    const { openings } = store;
    return openings?.always ? ALL_DAY : (slotOn(publicHolidays(store), openings, day) ?? {});
  }

  static toTime(text: string, reference: Moment): number {
    return clockOn(reference, text);
  }

  static toTodayTime(text: string): number {
    return toTodayTime(text);
  }

  static isModeAvailableWithinMenuPeriod(time: Moment, store: Store, mode: string): boolean {
    const modes = MenuPeriodHelper.getRelatedMenuPeriod(time, store)[0]?.modes;
    return !modes || modes.includes(mode);
  }
}

const isAbsent = (value: number | null | undefined): boolean => value === undefined || value === null;

function windowOn(day: Date, hours: { startTime?: string; endTime?: string }): [start: number, end: number] {
  const start = clockOn(day, hours.startTime);
  const end = clockOn(day, hours.endTime);
  return [start, start > end ? clockOn(day, hours.endTime, 1) : end];
}
