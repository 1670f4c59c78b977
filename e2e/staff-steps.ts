import type { APIRequestContext } from '@playwright/test';
import { expect } from './shop';

type Changes = Record<string, unknown> & { items?: Record<string, object | null> };

async function post(request: APIRequestContext, path: string, data: object) {
  const answer = await request.post(`/api/demo/${path}.json`, { data });
  expect(answer.ok(), await answer.text()).toBe(true);
  return ((await answer.json()) as { data: { id: number; stores: { id: number }[] } }).data;
}

/** A copy of a store, for a test whose staff change it. */
export const ownStore = async (request: APIRequestContext, like: number, changes: Changes = {}) =>
  (await post(request, 'stores', { like, ...changes })).id;

/** The same of a food court, with its stalls. */
export async function ownCourt(request: APIRequestContext, like: number) {
  const { id, stores } = await post(request, 'courts', { like });
  return { id, stalls: stores.map((stall) => stall.id) };
}

/** Staff change a store while guests order: its record, and dishes by their names. */
export const changeStore = (request: APIRequestContext, id: number, changes: Changes) =>
  post(request, `stores/${id}`, changes);

export const closeTable = (request: APIRequestContext, storeId: number, spot: string) =>
  post(request, 'tables', { storeId, spot, status: 'closed' });

/** On the clock of the restaurants, or of another zone, by its hours from Greenwich. */
const clockIn = (minutes: number, zone = 8) =>
  new Date(Date.now() + (60 * zone + minutes) * 60_000).toISOString().slice(11, 16);

/** A zone that is far from the restaurants, by its hours from Greenwich. In the last hour of a store's day nothing of it can be chosen: there some is left. */
export const farZone = () => (new Date().getUTCHours() < 22 ? 0 : -8);

/** What a store needs to serve its menu only at some times of every day, in minutes from now. */
export function servedFromNow(...hours: [from: number, to: number][]) {
  const sinceMidnight = (clock: string) => Date.parse(`1970-01-01T${clock}Z`);
  const periods = hours.map(([from, to], at) => {
    const [startTime, endTime] = [clockIn(from), clockIn(to)];
    const moments = { start: sinceMidnight(startTime), end: sinceMidnight(endTime) };
    return { code: `P${at}`, name: `Meal ${at}`, startTime, endTime, ...moments };
  });
  return { periods, menu: { periods } };
}

/** Opening hours of every day, in minutes from now. */
export function hoursFromNow(from: number, to: number, zone?: number) {
  const hours = { type: 'open', startTime: clockIn(from, zone), endTime: clockIn(to, zone) };
  return { always: false, weekdays: Array.from({ length: 7 }, (_, weekday) => ({ weekday, ...hours })) };
}

/** The guests have got up, whether or not they have paid. */
export const clearTable = (request: APIRequestContext, storeId: number, spot: string) =>
  post(request, 'tables', { storeId, spot });
