/*
 * Plans stores at known places for three brands: twelve stores for brand 30, 23 for brand 31 and
 * two for brand 32. storeAt takes name, address and position from the list of places, then lays
 * the plan over them. This happens on import, so a missing place stops the program at its start.
 */
import { picture } from '../../pictures';
import { type Changes, changed } from '../changes';
import { weeklyHours } from '../opening-hours';
import { places } from '../places';
import type { StorePlan } from '../store-plan';
import { studio } from './studio';

const allDay = { startTime: '00:00', endTime: '23:59', type: 'open' as const };
const openings = weeklyHours(allDay.startTime, allDay.endTime, -1, allDay);
const EMOJI = ['🍜🥟', '🍛🍚', '🥗🥑', '🍔🍟', '🍣🍵', '🥐☕'];

/** A store in one of the known places, which gives it its name. */
function storeAt(id: number, brandId: number, at: number, plan: Partial<StorePlan> = {}): StorePlan {
  // Brand 30 takes place 0, then 5, 7, 9 and so on up to 25 for store 3011, so the list needs at
  // least 26 entries.
  const place = places[at];
  if (!place) throw new Error(`There is no place ${at}.`);
  const [hint = '', ...address] = place.Label.split(', ');
  // A place gives its longitude first, a plan its latitude, hence the swap below.
  const [longitude, latitude] = place.Geometry.Point;
  const emoji = EMOJI[id % EMOJI.length] ?? '';
  const changes: Changes = {
    location: { phone: `+65 6555 ${id}` },
    images: { default: picture(emoji, 'f7e1d3') },
  };
  // Changes come after the plan and are merged with it, so that the ones of 3050 don't drop the
  // phone and the picture.
  return studio(id, '', {
    brandId,
    name: `Forkly ${hint}`,
    hint,
    emoji,
    address: address.join(', '),
    at: [latitude, longitude],
    modes: ['takeaway', 'dinein'],
    features: ['byod'],
    openings: { ...openings, always: true },
    ...plan,
    changes: changed(changes, plan.changes),
  });
}

/**
 * Picked by position: stores 3000 to 3004 take one each, and the rest of brand 30 gets undefined,
 * which becomes the empty plan. Stores 3021 and 3051 also refer to entries 1 and 2, so a new entry
 * belongs at the end.
 */
const neighbours: Partial<StorePlan>[] = [
  { modes: ['takeaway', 'dinein', 'delivery'] },
  { closedMessage: ['We are renovating.', '裝修中，暫停營業。', '改装のため休業中です。'] },
  { openings: weeklyHours('09:00', '21:30', 1, allDay) },
  { changes: { location: { hours: 'Weekdays from breakfast to supper\nWeekends around the clock' } } },
  { modes: ['delivery'] },
];

const extra = {
  customReservationPolicy:
    '<p>We hold a table for <strong>15 minutes</strong>. For more than eight guests, please <a href="https://www.forkly.example/groups">write to us</a>.</p>',
  customMenuUrl: 'https://www.forkly.example/menu',
};

/** Stores 3000 to 3051: the members' locator and store lists. */
export const locatorStores: StorePlan[] = [
  ...Array.from({ length: 12 }, (_, at) => storeAt(3000 + at, 30, at ? at * 2 + 3 : 0, neighbours[at])),
  ...Array.from({ length: 22 }, (_, at) => storeAt(3020 + at, 31, at, at === 1 ? neighbours[1] : {})),
  storeAt(3042, 31, 22, { name: 'Placeholder', hint: 'Placeholder' }),
  storeAt(3050, 32, 5, { changes: { extra } }),
  storeAt(3051, 32, 13, { ...neighbours[2], changes: { images: { logo: undefined } } }),
];
