import type { Openings } from './opening-hours';
import { texts, type Texts } from './texts';

const HOUR = 60 * 60 * 1000;
const MINUTE = 60 * 1000;
/** In minutes. */
const DAY = 24 * 60;

/** A part of the day; dishes may be served in some of them only. */
export interface Period {
  code: string;
  name: string;
  startTime: string;
  endTime: string;
  /** The same times as milliseconds since midnight. */
  start: number;
  end: number;
  openings?: Openings;
  /** The order modes that it serves; all when absent. */
  modes?: string[];
  /** Minutes before its end at which orders stop. */
  prestop?: number;
}

export function period(code: string, name: Texts, from: number, to: number): Period {
  const pad = (hours: number) => String(hours).padStart(2, '0');
  return {
    code,
    ...texts('name', name),
    startTime: `${pad(from)}:00`,
    endTime: `${pad(to - 1)}:59`,
    start: from * HOUR,
    end: to * HOUR - MINUTE,
  };
}

/**
 * Whether the kitchen takes an order of this kind at a minute of the day, apart from those of guests who are there. Where the periods follow
 * one another without a gap, orders stop only before the last one ends.
 */
export function isCooking(periods: Period[], mode: string, minute: number): boolean {
  const isSeamless = periods.every(({ start }, at) => !at || start === (periods[at - 1]?.end ?? 0) + MINUTE);
  return periods.some(({ start, end, modes, openings, prestop = 0 }, at) => {
    if (modes && !modes.includes(mode)) return false;
    const isFollowed = isSeamless && at < periods.length - 1;
    const stops = isFollowed ? 0 : prestop;
    if (openings?.always) return stops < DAY;
    // Hours may go on past midnight.
    const since = (time: number) => (time - start / MINUTE + DAY) % DAY;
    return since(minute) <= since(end / MINUTE) - stops;
  });
}

/** The three parts of the day. The last one also covers the odd minute between two others: these stores never close. */
export const ALL_DAY: Period[] = [
  period('B', ['Breakfast', '早餐', '朝食'], 6, 11),
  period('L', ['Lunch', '午市', 'ランチ'], 11, 17),
  {
    ...period('D', ['Dinner & late night', '晚市及宵夜', 'ディナーと夜食'], 17, 6),
    openings: { always: true },
  },
];
