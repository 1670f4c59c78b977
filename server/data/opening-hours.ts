/** Clock of the restaurants, which are all in Singapore. */
const OFFSET = 8 * 60 * 60 * 1000;
const DAY = 24 * 60 * 60 * 1000;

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

/** Public holidays with a fixed date, for this year and the next. */
export function publicHolidays(): { startDate: string; endDate: string }[] {
  const year = Number(storeDate(0).slice(0, 4));
  return [year, year + 1].flatMap((y) =>
    ['01-01', '05-01', '08-09', '12-25'].map((day) => ({ startDate: `${y}-${day}`, endDate: `${y}-${day}` })),
  );
}

/** "YYYY-MM-DD" in the restaurants' time, some days from today. */
export function storeDate(days: number): string {
  return new Date(Date.now() + OFFSET + days * DAY).toISOString().slice(0, 10);
}

/** Opening and closing time of a date in minutes; nothing on a closed day. */
export function hoursOn(openings: Openings, date: string): [opens: number, closes: number] | undefined {
  if (openings.always) return [0, 24 * 60];
  const isHoliday = publicHolidays().some(({ startDate }) => startDate === date);
  const slot = isHoliday ? openings.holidays?.[0] : openings.weekdays?.[new Date(date).getUTCDay()];
  return slot?.type === 'open' ? [minutes(slot.startTime), minutes(slot.endTime)] : undefined;
}

/** Minutes since midnight in the restaurants' time. */
export function storeMinutes(): number {
  return Math.floor(((Date.now() + OFFSET) % DAY) / 60_000);
}

export function clock(minute: number): string {
  return [Math.floor(minute / 60), minute % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

function minutes(time: string): number {
  const [hours = 0, rest = 0] = time.split(':').map(Number);
  return hours * 60 + rest;
}
