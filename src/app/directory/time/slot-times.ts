import dayjs from 'dayjs';
import { DATE_FORMAT } from '../../core/context/directory-context';
import type { ScheduleTime } from '../../model/store/directory-state';
import { clockOn, dayFromText, endOn } from '../../model/time-texts';

/** A day, or a time of a day, at which a store takes orders. */
export interface TimeSlot extends ScheduleTime {
  /** Of a day. */
  startDate?: string;
  /** Of a time, "HH:mm" on the store's clock. */
  startTime?: string;
  /** Tells a time from the others of its day. */
  id?: string;
  /** How many orders it takes. Without it, or with 0, it can't be chosen. */
  quota?: number;
  /** How many have come, for the store's feature `pickup-quota`. */
  used?: number;
  /** The real moments at which the store's clock shows start and end. */
  start?: number;
  end?: number;
  available?: boolean;
}

export const ASAP_ID = 'asap';
export const ASAP_TEXT = 'ASAP';

const minutesOf = (clock?: string | null): number => {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(clock ?? '') ?? [];
  return Number(hours) * 60 + Number(minutes);
};

/** "13:05" as "1:05 PM"; a text that is no time stays. */
export function convertTo12HourTimeFormat(time?: string | null): string {
  if (!time) return '';
  const [hourText, minutes = '00'] = time.split(':');
  const hour = parseInt(hourText, 10) % 24;
  return Number.isNaN(hour) ? time : `${hour % 12 || 12}:${minutes} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** When the courier arrives; on a given date nothing once that is the next day. A text that is no time stands for "ASAP". */
export function setTimeWithCourierMinutes(
  startTime?: string | null,
  minutes?: number | null,
  date?: string | null,
): string | undefined {
  const arrival = minutesOf(startTime) + (Number(minutes) || 0);
  if (Number.isNaN(arrival)) return ASAP_TEXT;
  if (date && arrival >= 24 * 60) return undefined;
  return [Math.floor(arrival / 60) % 24, arrival % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

/** Day and time of the delivery; only the day where the courier arrives after midnight. */
export function deliveryText(slot: TimeSlot, courierMinutes?: number | null): string {
  const day = dayjs(slot.startDate).format(DATE_FORMAT);
  return [day, setTimeWithCourierMinutes(slot.startTime, courierMinutes, slot.startDate)]
    .filter(Boolean)
    .join(' ');
}

/** Whether a slot holds a time that, read on this device, shows the store's clock. */
export function containsStoreTime(slot: TimeSlot, time: number): boolean {
  const day = dayFromText(slot.startDate);
  const start = clockOn(day, slot.startTime);
  const end = endOn(day, slot.endTime);
  // Where one ends, the next begins.
  return start === time || (start < time && time < (end < start ? endOn(day, slot.endTime, 1) : end));
}
