import { type SlotRecord, weekOf } from '../../../model/store/opening-hours';
import type { Store } from '../../../model/store/store';
import { numberText } from '../../../ui/formatters/number-text';
import { kilometreText } from '../locator-facts';

const dayNames = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

export interface ScheduleRow extends SlotRecord {
  /** Text key of the day's name. */
  name: string;
  isToday: boolean;
}

/** The short name, else the full one. */
export function storeTitle(store: Store | undefined, lang: string | undefined): string {
  const texts = (store ?? {}) as Record<string, string | undefined>;
  return texts[`hint_${lang}`] || texts['hint'] || texts[`name_${lang}`] || texts['name'] || '';
}

/** Empty when the search had no position. */
export function distanceText(metres = 0): string {
  if (metres > 1000) return kilometreText(metres / 1000);
  return metres > 0 ? `${numberText(metres, 0)}m` : '';
}

/** The week from today on; a day without hours has no row. */
export function weekSchedule(store: Store | undefined, today = new Date().getDay()): ScheduleRow[] {
  return dayNames.flatMap((_, ahead) => {
    const weekday = (today + ahead) % dayNames.length;
    const hours = weekOf(store?.openings)[weekday];
    const name = `directory.cards.store-card.${dayNames[weekday]}`;
    return hours ? { ...hours, weekday, name, isToday: !ahead } : [];
  });
}
