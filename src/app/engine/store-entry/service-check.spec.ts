import type { Json } from '../../model/data';
import { Data } from '../../model/data';
import { Store } from '../../model/store/store';
import { type Visit, checkService } from './service-check';

const noon = new Date(2026, 5, 17, 12).getTime();
const allDay = { code: 'D', startTime: '00:00', endTime: '23:59', start: 0, end: 86_340_000 };
const lunch = { code: 'L', startTime: '11:00', endTime: '14:00', start: 39_600_000, end: 50_400_000 };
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
    ['orderingServiceUnavailable', {}, { periods: [{ ...allDay, prestop: 1440 }] }],
    ['orderingServiceUnavailable', {}, { periods: [{ ...lunch, prestop: 150 }] }],
    ['modeUnavailable', {}, { periods: [{ ...allDay, modes: ['dinein'] }] }],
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
