// Apart from `time-texts.ts`, which every guest loads before the first page shows: these come with the pages that write times.
import { type Moment, twoDigits } from './time-texts';

/** "H:mm", or "H:mm:ss" */
export function timeStringLabel(time: Moment = Date.now(), withSeconds = false): string {
  const date = new Date(time);
  const label = `${date.getHours()}:${twoDigits(date.getMinutes())}`;
  return withSeconds ? `${label}:${twoDigits(date.getSeconds())}` : label;
}

export function currentTimeString(): string {
  return timeStringLabel(Date.now(), true);
}

/** Making one takes a simple phone 2 ms, and a list of times needs dozens. */
const writers: Partial<Record<string, Intl.DateTimeFormat>> = {};

/** As people write it who read another language than English. The day and clock to be read are those in UTC. */
export function writtenIn(language: string, clock: Moment, options: Intl.DateTimeFormatOptions): string {
  // Indonesians write 14:30 as well as 14.30, and opening hours have the colon.
  const locale = language === 'id' && options.timeStyle ? 'en-GB' : language;
  // Thai browsers would count from the Buddha's year, unlike the dates beside it.
  const all = { calendar: 'gregory', timeZone: 'UTC', ...options };
  const text = (writers[locale + JSON.stringify(all)] ??= new Intl.DateTimeFormat(locale, all)).format(clock);
  // Not every browser knows these two in Korean.
  return language === 'ko' ? text.replace('AM', '오전').replace('PM', '오후') : text;
}

/** Times are kept in English, "29 Dec 12:35", "December 29, 2026 12:35" or "2:35 PM". This is for guests who read another language. */
export function timeIn(language: string | null | undefined, text: string): string {
  if (!language || language === 'en') return text;
  return text
    .replace(/^\d\d? [A-Z][a-z]{2}\b|^[A-Z][a-z]+ \d\d, \d{4}/, (day) => {
      const year = day.includes(',') ? 'numeric' : undefined;
      const date = Date.parse(`${year ? day : `${day} 2000`} 00:00 UTC`);
      return writtenIn(language, date, { year, month: 'long', day: 'numeric' });
    })
    .replace(/\d?\d:\d\d( [AP]M)?/g, (time) => {
      const clock = Date.parse(`1 Jan 2000 ${time} UTC`);
      return Number.isNaN(clock) ? time : writtenIn(language, clock, { timeStyle: 'short' });
    });
}
