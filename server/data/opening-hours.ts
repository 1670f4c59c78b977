import { place } from './place';

const HOUR = 60 * 60 * 1000;
const DAY = 24 * HOUR;

/** A moment whose reading at Greenwich is what the clock of a zone such as "GMT+8" shows. */
const onClock = (zone: string, time = Date.now()) => time + Number(zone.slice('GMT'.length)) * HOUR;

interface Slot {
  weekday?: number;
  startDate?: string;
  endDate?: string;
  startTime: string;
  endTime: string;
  type: 'open' | 'close';
}

export interface Openings {
  always?: boolean;
  weekdays?: Slot[];
  holidays?: Slot[];
}

/** The same hours all week but for the closing day, and other hours on public holidays. */
export function weeklyHours(startTime: string, endTime: string, closedOn: number, holiday: Slot): Openings {
  return {
    weekdays: Array.from({ length: 7 }, (_, weekday) => ({
      weekday,
      startTime,
      endTime,
      type: weekday === closedOn ? 'close' : 'open',
    })),
    holidays: [holiday],
  };
}

/** Three hours a day that start twelve hours from now: closed for as long as anybody tries the demo. */
export function opensLater(): Openings {
  const at = (minute: number) => clock(minute % (24 * 60));
  const opens = 60 * Math.floor(storeMinutes() / 60 + 12);
  const hours = { startTime: at(opens), endTime: at(opens + 3 * 60), type: 'open' as const };
  return { weekdays: Array.from({ length: 7 }, (_, weekday) => ({ weekday, ...hours })) };
}

/** From three hours ago until four hours from now, every day: it is that time for as long as anybody tries the demo. */
export function hoursAroundNow(zone: string): Openings {
  const now = storeMinutes(zone) + 24 * 60;
  const at = (hours: number) => clock((now + hours * 60) % (24 * 60));
  const hours = { startTime: at(-3), endTime: at(4), type: 'open' as const };
  return { weekdays: Array.from({ length: 7 }, (_, weekday) => ({ weekday, ...hours })) };
}

/** Public holidays with a fixed date, for this year and the next. */
export function publicHolidays(): { startDate: string; endDate: string }[] {
  const year = Number(storeDate(0).slice(0, 4));
  return [year, year + 1].flatMap((y) =>
    ['01-01', '05-01', '08-09', '12-25'].map((day) => ({ startDate: `${y}-${day}`, endDate: `${y}-${day}` })),
  );
}

/** "YYYY-MM-DD" on a restaurant's clock, some days from today. */
export function storeDate(days: number, zone = place.timezone, time = Date.now()): string {
  return new Date(onClock(zone, time) + days * DAY).toISOString().slice(0, 10);
}

/** The hours of a day may go on past midnight. */
export function isOpenAt(openings: Openings, zone: string, time: number): boolean {
  const minute = storeMinutes(zone, time);
  const isWithin = (day: number, at: number) => {
    const [opens, closes] = hoursOn(openings, storeDate(day, zone, time)) ?? [];
    if (opens === undefined || closes === undefined) return false;
    return opens <= at && at <= (closes < opens ? closes + 24 * 60 : closes);
  };
  return isWithin(0, minute) || isWithin(-1, minute + 24 * 60);
}

/** Opening and closing time of a date in minutes; nothing on a closed day. Without hours of its own a public holiday is a weekday. */
export function hoursOn(openings: Openings, date: string): [opens: number, closes: number] | undefined {
  if (openings.always) return [0, 24 * 60];
  const isHoliday = publicHolidays().some(({ startDate }) => startDate === date);
  const slot = (isHoliday && openings.holidays?.[0]) || openings.weekdays?.[new Date(date).getUTCDay()];
  return slot?.type === 'open' ? [minutes(slot.startTime), minutes(slot.endTime)] : undefined;
}

/** Minutes since midnight on a restaurant's clock. */
export function storeMinutes(zone = place.timezone, time = Date.now()): number {
  return Math.floor((onClock(zone, time) % DAY) / 60_000);
}

/** Whether hours that are the same all week hold a time of the day; they may go on past midnight. */
export function isWithinHours({ weekdays }: Openings, minute: number): boolean {
  const [opens, closes] = [minutes(weekdays?.[0]?.startTime ?? ''), minutes(weekdays?.[0]?.endTime ?? '')];
  return opens <= closes ? opens <= minute && minute <= closes : opens <= minute || minute <= closes;
}

export function clock(minute: number): string {
  return [Math.floor(minute / 60), minute % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

function minutes(time: string): number {
  const [hours = 0, rest = 0] = time.split(':').map(Number);
  return hours * 60 + rest;
}
