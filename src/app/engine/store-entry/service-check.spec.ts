import type { Json } from '../../model/data';
import { Data } from '../../model/data';
import { Store } from '../../model/store/store';
import { type Visit, checkService, findGap } from './service-check';

const noon = new Date(2026, 5, 17, 12).getTime();
const allDay = { code: 'D', startTime: '00:00', endTime: '23:59', start: 0, end: 86_340_000 };
const lunch = { code: 'L', startTime: '11:00', endTime: '14:00', start: 39_600_000, end: 50_400_000 };
const breakfast = { code: 'B', startTime: '07:00', endTime: '10:00', start: 25_200_000, end: 36_000_000 };
const evening = { code: 'D', startTime: '17:00', endTime: '21:30', start: 61_200_000, end: 77_400_000 };
const evenings = { weekdays: Array(7).fill({ type: 'open', startTime: '18:00', endTime: '22:00' }) };
const view = { viewMode: true, mode: 'view' };

describe('the service check', () => {
  it.each<[code: string, store: Json, menu?: Json, visit?: Partial<Visit>]>([
    ['ok', {}],
    ['modeNotSupported', { modes: ['dinein'] }],
    ['ok', { modes: ['dinein'], suspended: ['view'] }, {}, view],
    ['modeSuspended', { suspended: ['takeaway'], closed: true }],
    ['closed', { closed: true, openings: evenings }],
    ['openinghours', { openings: evenings }],
    ['openinghoursWithAdvanceOrder', { openings: evenings }, {}, { asap: false }],
    ['menu', {}, {}, { availableCategories: [] }],
    ['menu', {}, { periods: [] }],
    ['orderingServiceUnavailable', {}, { periods: [{ ...allDay, prestop: 1440 }] }],
    ['orderingServiceUnavailable', {}, { periods: [{ ...lunch, prestop: 150 }] }],
    ['modeUnavailable', {}, { periods: [{ ...allDay, modes: ['dinein'] }] }],
    ['atRest', {}, { periods: [evening] }],
    ['atRest', {}, { periods: [breakfast, evening] }],
    ['ok', {}, { periods: [{ ...allDay, modes: ['all'] }] }],
    ['ok', {}, { periods: [{ ...allDay, modes: ['dinein'] }] }, view],
  ])('says "%s" of %j with %j for %j', (code, fields, menu = {}, visit = {}) => {
    const store = Data.toData(Store, {
      id: 1,
      modes: ['takeaway'],
      ...fields,
      menu: { periods: [allDay], ...menu },
    });
    const takeaway = { mode: 'takeaway', viewMode: false, time: noon, asap: true, availableCategories: null };
    expect(checkService(store, { ...takeaway, ...visit }).code).toBe(code);
  });
});

describe('the hours of doors and menu', () => {
  const openings = { weekdays: Array(7).fill({ type: 'open', startTime: '08:00', endTime: '22:00' }) };
  const last = { ...evening, prestop: 30 };
  const tables = { ...lunch, modes: ['dinein', 'byod'] };

  it.each<[clock: string, periods: Json[], gap: string | null]>([
    ['07:59', [lunch, evening], 'openinghours'],
    ['08:30', [lunch, evening], 'orderingServiceUnavailable'],
    ['08:30', [lunch], 'modeUnavailable'],
    ['13:59', [lunch, evening], null],
    ['14:40', [lunch, evening], 'orderingServiceUnavailable'],
    ['17:00', [lunch, evening], null],
    ['21:00', [lunch, last], null],
    ['21:01', [lunch, last], 'orderingServiceUnavailable'],
    ['21:45', [lunch, evening], 'orderingServiceUnavailable'],
    ['22:01', [lunch, evening], 'openinghours'],
    ['12:00', [tables, evening], 'modeUnavailable'],
    ['12:00', [], null],
  ])('at %s have nothing against a takeaway, or this: %j, %s', (clock, periods, gap) => {
    const time = new Date(`2026-06-17T${clock}`).getTime();
    // A list of stores has the menu's hours without the menu.
    const stores = [{ menu: { periods } }, { periods }].map((fields) =>
      Data.toData(Store, { id: 1, openings, ...fields }),
    );
    expect(stores.map((store) => findGap(store, 'takeaway', time))).toEqual([gap, gap]);
  });
});
