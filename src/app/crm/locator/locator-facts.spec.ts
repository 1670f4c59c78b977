/*
 * Checks the locator's pure helpers: distance, its texts, the order modes on offer, today's hours
 * and the week's schedule. None needs Angular's test bed.
 */
import type { Store } from '../../model/store/store';
import {
  type LocatorStore,
  calDistance,
  getTodayOpeningHour,
  kilometreText,
  offeredModes,
} from './locator-facts';
import { distanceText, weekSchedule } from './store-list/store-texts';

it('measures along the earth', () => {
  const origin = { latitude: 0, longitude: 0 };
  expect(calDistance(origin, origin)).toBe(0);
  // One degree along the equator is 60 * 1.1515 * 1.609344, about 111.19 kilometres.
  expect(calDistance(origin, { latitude: 0, longitude: 1 })).toBeCloseTo(111.19, 2);
});

it('writes distances with at most one decimal', () => {
  expect([12.96, 2.35].map(kilometreText)).toEqual(['13km', '2.4km']);
  expect([1000, 1500, 0, -1].map(distanceText)).toEqual(['1,000m', '1.5km', '', '']);
});

it("offers the brand's modes, else those of its stores", () => {
  const stores = [{ modes: ['byod', 'dinein'] }, { modes: ['takeaway', 'dinein'] }] as Store[];
  // 'byod' is no mode of the locator and drops out. Below, 'dinein' stands in two stores but comes
  // once.
  expect(offeredModes(['takeaway', 'delivery', 'byod'], stores)).toEqual(['takeaway', 'delivery']);
  expect(offeredModes([], stores)).toEqual(['dinein', 'takeaway']);
});

it.each([
  [{ startTime: '09:00', endTime: '21:30' }, '09:00am - 9:30pm'],
  [{ startTime: '00:15', endTime: '12:30' }, '00:15am - 12:30pm'],
  [{ startTime: '09:00', endTime: '21:30', type: 'close' }, ''],
  [{ startTime: '09:00', endTime: '21:30', weekday: 4 }, ''],
  [{ startTime: '09:00', endTime: '21:30', weekday: '3' }, '09:00am - 9:30pm'],
])('tells the hours %j of a Wednesday as "%s"', (hours, text) => {
  // `hours` is spread last, so a case with its own `weekday` replaces the 3: day 4 gives no text,
  // while the string '3' still counts as Wednesday.
  const store = { openings: { weekdays: [{ weekday: 3, ...hours }] } } as LocatorStore;
  expect(getTodayOpeningHour(store, new Date('2027-03-03T12:00'))).toBe(text);
});

it('lists the week from today, without the days that the store lacks', () => {
  const store = { openings: { weekdays: Array.from({ length: 6 }, () => ({})) } } as Store;
  // Six records cover days 0 to 5, so after 5 the missing day 6 is passed over and the list goes
  // on at 0.
  expect(weekSchedule(store, 3).map(({ weekday }) => weekday)).toEqual([3, 4, 5, 0, 1, 2]);
});
