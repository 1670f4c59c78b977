import { Store } from '../../model/store/store';
import { type Moment, clockText } from '../../model/time-texts';
import { decimalText } from '../../ui/formatters/number-text';

/** A store as the locator holds it: a plain record, whose `distance` is in kilometres. */
export type LocatorStore = Store & {
  hint?: string;
  closedMessage?: string;
  location?: { hours?: string };
};

export interface Coordinates {
  latitude?: number;
  longitude?: number;
}

/** These two stand where an order mode does. */
export const ALL = 'all';
export const ADD_ADDRESS = 'addAddress';

/** The modes that need no address, in the order of their buttons. */
export const storeModes = ['dinein', 'takeaway', 'pickup'];
const listModes = [...storeModes, 'delivery'];

const KILOMETRES_PER_DEGREE = 60 * 1.1515 * 1.609344;

export function hasMode(store: Store, mode: string): boolean {
  return !!store.modes?.includes(mode);
}

/** The brand's modes, else those of its stores. */
export function offeredModes(brandModes: string[] | undefined, stores: Store[]): string[] {
  const modes = brandModes?.length ? brandModes : stores.flatMap((store) => store.modes ?? []);
  return [...new Set(modes)].filter((mode) => listModes.includes(mode));
}

/** Kilometres along the earth's surface; NaN when a place lacks its position. */
export function calDistance(from: Coordinates, to: Coordinates): number {
  const radians = (degrees = NaN) => (degrees * Math.PI) / 180;
  const [a, b] = [radians(from.latitude), radians(to.latitude)];
  const across = radians(to.longitude) - radians(from.longitude);
  if (a === b && across === 0) return 0;
  const cosine = Math.sin(a) * Math.sin(b) + Math.cos(a) * Math.cos(b) * Math.cos(across);
  return ((Math.acos(Math.min(cosine, 1)) * 180) / Math.PI) * KILOMETRES_PER_DEGREE;
}

/** "2.4km", "13km" */
export function kilometreText(kilometres: number): string {
  return `${decimalText(kilometres, 0, 1)}km`;
}

/** The store's own words about its hours, else those that hold now, each as `write` has it. */
export function getTodayOpeningHour(
  store: LocatorStore,
  time: Moment,
  write = (clock: string) => clock,
): string {
  if (store.location?.hours) return store.location.hours.replace(/\r\n|\r|\n/g, '<br>');
  const hours = Store.hoursAt(store, time);
  return hours
    ? [hours.start, hours.end].map((each) => write(transferToHour12(clockText(each)))).join(' - ')
    : '';
}

export function transferToHour12(time = ''): string {
  if (!time.includes(':')) return '';
  const [hour, minute] = time.split(':').map((part) => part.trim());
  const clock = Number(hour + minute);
  if (clock < 1200) return `${time}am`;
  return clock < 1300 ? `${time}pm` : `${Number(hour) - 12}:${minute}pm`;
}
